/*
 * Finds by reflection the record fields that RecordMap.Write leaves out. It gathers the public
 * instance fields of the concrete IMapped types, without ContentfulEntryJSON and the types derived
 * from it. For each field it writes an empty object and one in which that field alone is filled;
 * if both texts are equal, the value would be lost and the test names the field.
 */
using System.Collections;
using System.Reflection;

namespace Orvalis.Tests.Content;

/// <summary>Whoever adds a member to a record and forgets to name it in its map loses what users put there.</summary>
public sealed class StoredMemberTests
{
    /// <summary>Worked out from the member that is stored.</summary>
    private const string Derived = nameof(SceneSettingsJSONFields.meshCenterPositionOverrideDict);

    [Fact]
    public void Whatever_a_record_holds_is_written()
    {
        Type[] kinds =
        [
            .. typeof(IMapped).Assembly.GetTypes().Where(type =>
                type is { IsAbstract: false } && type.IsAssignableTo(typeof(IMapped)) && !type.IsAssignableTo(typeof(ContentfulEntryJSON))),
        ];
        FieldInfo[] members = [.. kinds.SelectMany(kind => kind.GetFields(BindingFlags.Public | BindingFlags.Instance))];

        // Read-only fields are passed over, and so is the derived dictionary, which is not stored
        // itself.
        string[] lost =
        [
            .. members.Where(member => !member.IsInitOnly && member.Name != Derived && !IsWritten(member))
                .Select(member => $"{member.DeclaringType!.Name}.{member.Name}"),
        ];

        // Guards the check below, which would also pass if the search found no fields at all.
        Assert.True(members.Length > 100);
        Assert.Empty(lost);
    }

    /// <summary>
    /// Creates the declaring type twice, so that type needs a constructor without parameters. The
    /// two objects differ in this one member, so a difference in the text can only come from it.
    /// </summary>
    private static bool IsWritten(FieldInfo member)
    {
        var empty = (IMapped)Activator.CreateInstance(member.DeclaringType!)!;
        var filled = (IMapped)Activator.CreateInstance(member.DeclaringType!)!;
        member.SetValue(filled, Something(member.FieldType));
        return RecordMap.Write(filled).ToText() != RecordMap.Write(empty).ToText();
    }

    /// <summary>
    /// Makes a value that differs from the default, since a default would be written the same as an
    /// empty record. Numbers become 1 and booleans true; Convert.ChangeType cannot produce an enum,
    /// so such a field would need a case of its own.
    /// </summary>
    private static object Something(Type type)
    {
        if (type == typeof(string))
        {
            // Some texts are written as the object that they hold.
            return """{"a":1}""";
        }

        if (type == typeof(ContentfulReferenceLinkJSON))
        {
            return new ContentfulReferenceLinkJSON("linked");
        }

        if (type.IsArray)
        {
            var array = Array.CreateInstance(type.GetElementType()!, 1);
            array.SetValue(Something(type.GetElementType()!), 0);
            return array;
        }

        object value = type.IsValueType ? Convert.ChangeType(1, type) : Activator.CreateInstance(type)!;
        // A new list is empty, just like an untouched one, so it gets an element, made in the same
        // way from its element type.
        if (value is IList list)
        {
            list.Add(Something(type.GetGenericArguments()[0]));
        }

        return value;
    }
}
