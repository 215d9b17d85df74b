global using System.Numerics;
global using Stage;
global using Stage.Rendering;
global using Stage.Scenes;
