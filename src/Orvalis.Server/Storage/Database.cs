using Microsoft.Data.Sqlite;

namespace Orvalis.Server;

/// <summary>The one SQLite file. Values reach it only as parameters: $1, $2 and so on.</summary>
internal sealed class Database : IDisposable
{
    private readonly SqliteConnection connection;
    private readonly Lock turn = new();

    public Database(string folder)
    {
        Secrets.CreatePrivateFolder(folder);
        var settings = new SqliteConnectionStringBuilder { DataSource = FileIn(folder), Pooling = false };
        Secrets.CreatePrivateFile(settings.DataSource);
        connection = new SqliteConnection(settings.ToString());
        connection.Open();
        Run(Embedded.Text("schema.sql"));
    }

    public static string FileIn(string folder) => Path.Combine(folder, "orvalis.db");

    /// <summary>All of the work or none of it, with nobody in between.</summary>
    public T AsOne<T>(Func<T> work)
    {
        lock (turn)
        {
            using SqliteTransaction transaction = connection.BeginTransaction();
            T result = work();
            transaction.Commit();
            return result;
        }
    }

    /// <returns>How many rows it changed.</returns>
    public int Run(string sql, params object[] values) => With(sql, values, command => command.ExecuteNonQuery());

    public long? Number(string sql, params object[] values) => With(sql, values, command => command.ExecuteScalar() as long?);

    public string? Text(string sql, params object[] values) => With(sql, values, command => command.ExecuteScalar() as string);

    public List<T> Rows<T>(Func<SqliteDataReader, T> read, string sql, params object[] values) => With(sql, values, command =>
    {
        using SqliteDataReader reader = command.ExecuteReader();
        List<T> rows = [];
        while (reader.Read())
        {
            rows.Add(read(reader));
        }

        return rows;
    });

    public void Dispose()
    {
        lock (turn)
        {
            connection.Dispose();
        }
    }

    private T With<T>(string sql, object[] values, Func<SqliteCommand, T> use)
    {
        lock (turn)
        {
            using SqliteCommand command = connection.CreateCommand();
            command.CommandText = sql;
            foreach ((int index, object value) in values.Index())
            {
                command.Parameters.AddWithValue($"${index + 1}", value);
            }

            return use(command);
        }
    }
}
