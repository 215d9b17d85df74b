global using Orvalis.ContentKit.Tables;
global using System.Numerics;
global using Orvalis.ContentKit.Scenes;
global using Orvalis.ContentKit.Shapes;
global using Floats = System.Runtime.Intrinsics.Vector256<float>;
