namespace Stage.Canvas;

/// <summary>A soft shadow around a panel, in canvas units. With spread and no blur it is a halo.</summary>
/// <param name="Drop">How far it falls downwards.</param>
/// <param name="Blur">The distance over which it fades to either side of its edge.</param>
public readonly record struct Shadow(Color Color, float Drop, float Blur, float Spread = 0);
