global using System.Numerics;
global using Stage.Animation;
