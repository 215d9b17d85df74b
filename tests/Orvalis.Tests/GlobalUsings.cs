global using System.Numerics;
global using Orvalis.Anatomy;
global using Orvalis.App;
global using Orvalis.Content;
global using Orvalis.Views;
global using Stage;
global using Stage.Storage;
