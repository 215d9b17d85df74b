/*
 * Turns the messages of a shared session, and the steps of its undo history, into bytes and back.
 * Each reading method takes the fields in the order in which its counterpart wrote them. The bytes
 * hold neither field names nor the number of the message, so a change to one side needs the same
 * change to the other.
 */
namespace Orvalis.AR;

/// <summary>The numbers of the messages by which devices would share a room. Nothing sends or receives them.</summary>
[Promised]
public static class OrvalisNetworkMessageType
{
    public const short REQUEST_HOST = 48, APPROVE_HOST = 49, DENY_HOST = 50, HOST_CHANGED = 51;
    public const short SEND_WORLD_MAP = 52, WORLD_MAP_COMPLETE = 53, RESYNC_VIEW = 54;
}

/// <summary>Numbers are little-endian, and a text is UTF-8 after its packed length.</summary>
public interface ISessionMessage
{
    void Serialize(BinaryWriter writer);

    /// <exception cref="EndOfStreamException">The message is cut short, or claims more than it holds.</exception>
    void Deserialize(BinaryReader reader);
}

[Promised]
public sealed class RequestHostMessage(int connectionID = 0, string name = "") : ISessionMessage
{
    public int clientConnectionID { get; private set; } = connectionID;

    public string clientName { get; private set; } = name;

    public void Serialize(BinaryWriter writer)
    {
        // For connection 5 and the name "Ann" this makes eight bytes: four for the number, one for
        // the length and three for the letters.
        writer.Write(clientConnectionID);
        writer.Write(clientName);
    }

    /// <summary>
    /// Both values are read, from left to right, before either is assigned, so a message that is
    /// cut short leaves the old pair in place.
    /// </summary>
    public void Deserialize(BinaryReader reader) => (clientConnectionID, clientName) = (reader.ReadInt32(), reader.ReadString());
}

[Promised]
public sealed class WorldMapMessage(byte[] map, int number) : ISessionMessage
{
    public int count { get; private set; } = number;

    public int bytes => worldMap.Length;

    public byte[] worldMap { get; private set; } = map;

    public void Serialize(BinaryWriter writer)
    {
        writer.Write(count);
        // The length goes before the map because the reader has no other way to tell where it
        // ends; a map of three bytes makes a message of 4 + 4 + 3 = 11.
        writer.Write(bytes);
        writer.Write(worldMap);
    }

    public void Deserialize(BinaryReader reader)
    {
        count = reader.ReadInt32();
        int length = reader.ReadInt32();
        // ReadBytes would quietly return a shorter array at the end of the stream, so the length
        // is checked first: 10 claimed with 4 left throws, while 0 gives an empty map. The stream
        // must be able to tell its length and position.
        bool isThere = length >= 0 && length <= reader.BaseStream.Length - reader.BaseStream.Position;
        worldMap = isThere ? reader.ReadBytes(length) : throw new EndOfStreamException();
    }
}

[Promised]
public sealed class ResyncViewMessage : ISessionMessage
{
    public string rmsg { get; private set; } = "";

    public void Serialize(BinaryWriter writer) => writer.Write("RESINCING THE VIEW");

    public void Deserialize(BinaryReader reader) => rmsg = reader.ReadString();
}

/// <summary>The host's undo history, as its guests would hold it.</summary>
[Promised]
public sealed class SyncListHistory : List<HistoryActionStruct>
{
    public static void SerializeItem(BinaryWriter writer, HistoryActionStruct item)
    {
        writer.Write(item.actionID);
        // In this packed form 0 and 1 take one byte each, but a negative flag takes five.
        Array.ForEach([item.visible, item.faded, item.selected], writer.Write7BitEncodedInt);
    }

    /// <summary>
    /// Arguments are evaluated from left to right, which keeps the reads in the order of writing.
    /// </summary>
    public static HistoryActionStruct DeserializeItem(BinaryReader reader) =>
        new(reader.ReadString(), reader.Read7BitEncodedInt(), reader.Read7BitEncodedInt(), reader.Read7BitEncodedInt());
}
