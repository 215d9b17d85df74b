using System.Runtime.CompilerServices;

namespace Stage.Tracking;

/// <summary>Collects linear equations in a few unknowns, and solves them as well as they allow.</summary>
internal sealed class LeastSquares(int unknowns)
{
    private readonly double[][] rows = [.. Enumerable.Range(0, unknowns).Select(_ => new double[unknowns + 1])];

    /// <summary>After <see cref="Solve"/>: how far the last unknown strays for each unit of error in the equations.</summary>
    public double DoubtOfLast => Math.Sqrt(1 / rows[^1][unknowns - 1]);

    /// <param name="factors">Those beyond the number of unknowns are ignored.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void Add(ReadOnlySpan<double> factors, double result)
    {
        for (int row = 0; row < unknowns; row++)
        {
            double[] sums = rows[row];
            sums[unknowns] += factors[row] * result;
            for (int column = 0; column < unknowns; column++)
            {
                sums[column] += factors[row] * factors[column];
            }
        }
    }

    /// <summary>Once only. Nothing when the equations leave an unknown open.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public double[]? Solve()
    {
        for (int pivot = 0; pivot < unknowns; pivot++)
        {
            if (!(rows[pivot][pivot] > 1e-14))
            {
                return null;
            }

            for (int row = 0; row < unknowns; row++)
            {
                double share = row == pivot ? 0 : rows[row][pivot] / rows[pivot][pivot];
                for (int column = pivot; column <= unknowns; column++)
                {
                    rows[row][column] -= share * rows[pivot][column];
                }
            }
        }

        return [.. rows.Select((row, index) => row[unknowns] / row[index])];
    }
}
