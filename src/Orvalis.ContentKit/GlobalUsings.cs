global using Orvalis.ContentKit.Tables;
global using System.Numerics;
