global using System.Diagnostics;
global using System.Numerics;
global using Stage;
global using Stage.Hosting;
global using Stage.Rendering;
global using Stage.Scenes;
