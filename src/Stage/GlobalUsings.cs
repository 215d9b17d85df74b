global using System.Numerics;
global using Stage.Animation;
global using Stage.Hosting;
global using Stage.Input;
global using Stage.Storage;
global using Stage.Canvas;
global using Stage.Widgets;
global using Stage.Audio;
