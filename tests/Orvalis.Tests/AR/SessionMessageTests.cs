/*
 * Pins the bytes of network messages: values are serialized through a BinaryWriter and compared as
 * hexadecimal, and fixed hexadecimal is read back through a BinaryReader.
 */
using Orvalis.AR;

namespace Orvalis.Tests.AR;

public sealed class SessionMessageTests
{
    [Fact]
    public void Messages_keep_their_layout_and_a_map_cannot_claim_more_than_it_holds()
    {
        Assert.Equal("07000000" + "02" + "416C", Wire(new RequestHostMessage(7, "Al").Serialize));
        Assert.Equal("03000000" + "02000000" + "AABB", Wire(new WorldMapMessage([0xAA, 0xBB], 3).Serialize));
        // The last number goes in groups of seven bits, low group first: AC 02 is 44 + 2 * 128 =
        // 300.
        Assert.Equal("0178" + "01" + "00" + "AC02", Wire(writer => SyncListHistory.SerializeItem(writer, new("x", 1, 0, 300))));

        var step = SyncListHistory.DeserializeItem(Reader("01780100AC02")).ToHistoryAction();
        Assert.Equal(("x", true, false, null), (step.actionID, step.visible, step.faded, step.selected));
        // The map states 2147483647 bytes and holds two.
        Assert.Throws<EndOfStreamException>(() => new WorldMapMessage([], 0).Deserialize(Reader("03000000FFFFFF7FAABB")));
    }

    private static BinaryReader Reader(string hex) => new(new MemoryStream(Convert.FromHexString(hex)));

    private static string Wire(Action<BinaryWriter> write)
    {
        var bytes = new MemoryStream();
        write(new BinaryWriter(bytes));
        return Convert.ToHexString(bytes.ToArray());
    }
}
