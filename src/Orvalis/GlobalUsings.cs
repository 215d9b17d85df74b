global using System.Collections;
global using System.Numerics;
global using Stage;
global using Stage.Animation;
global using Stage.Canvas;
