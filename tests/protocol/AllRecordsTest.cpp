// Every record of the contract, with random values, beside the stock runtime's reading of the same .proto files.
#include <google/protobuf/compiler/importer.h>
#include <google/protobuf/dynamic_message.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <random>

#include "protocol/MySerializer.h"
#include "protocol/dbcache.h"
#include "protocol/pay.h"

namespace pb = google::protobuf;
using Type = pb::FieldDescriptor::CppType;

namespace {

using MySerializer::KnownType;

// Leaves out the enumerations, which the same table holds, because only records have a message to
// compare with.
std::vector<KnownType> Records() {
    std::vector<KnownType> records;
    std::ranges::copy_if(MySerializer::knownTypes(), std::back_inserter(records), &KnownType::isRecord);
    return records;
}

// Goes by the type's key, as callers without a static type do, and starts from an empty Value, so
// that nothing is merged into an earlier record.
MySerializer::Value ReadAs(const KnownType& type, std::string_view bytes) {
    protocol::Decoder decoder(bytes);
    return MySerializer::Deserialize(MySerializer::GetKeyImpl(type.type), {}, decoder);
}
/// Read, and written again.
std::string Recode(const KnownType& type, std::string_view bytes) {
    protocol::Encoder encoder;
    type.write(encoder, ReadAs(type, bytes).Content());
    return encoder.Take();
}

/// The contract as the stock runtime reads it; with packed lists if asked to.
class Contract : pb::compiler::MultiFileErrorCollector {
public:
    explicit Contract(bool isPacked) : importer(&files, this) {
        // Both folders stand for the root of the import paths and are searched in this order, so
        // the contract's own files come first.
        files.MapPath("", CONTRACT);
        files.MapPath("", "/usr/include");  // the language's own descriptor.proto
        for (const auto& entry : std::filesystem::directory_iterator(CONTRACT)) {
            if (entry.path().extension() != ".proto") continue;
            const pb::FileDescriptor* const file = importer.Import(entry.path().filename());
            // Importing comes first in either case, because the packed pool is built from the
            // descriptors that the importer has read.
            if (isPacked) BuildPacked(*file);
        }
        pool = isPacked ? &packed : importer.pool();
    }

    // The name has to be one that the pool knows, since the lookup gives null for others. The
    // message depends on the factory and mustn't outlive this Contract.
    std::unique_ptr<pb::Message> Make(const std::string& name) {
        return std::unique_ptr<pb::Message>(factory.GetPrototype(pool->FindMessageTypeByName(name))->New());
    }
    // The family is the name of the .proto file if it is one of the five, so that pay.proto gives
    // "pay", and "game" for every other file.
    std::string FamilyOf(const KnownType& type) const {
        const std::string& file = type.isRecord ? pool->FindMessageTypeByName(type.name)->file()->name()
                                                : pool->FindEnumTypeByName(type.name)->file()->name();
        // All others are subjects of the game server.
        for (const char* family : {"dbcache", "gm", "login", "master", "pay"}) {
            if (file == std::string(family) + ".proto") return family;
        }
        return "game";
    }

private:
    // Turns a mistake in a .proto file into a test failure that names the place.
    void AddError(const std::string& file, int line, int, const std::string& message) override {
        ADD_FAILURE() << file << ":" << line << ": " << message;
    }
    // Copies a file into the packed pool, with its imports first, because BuildFile only accepts a
    // file whose dependencies are already there. The check at the start keeps a file that several
    // others import from being built twice.
    void BuildPacked(const pb::FileDescriptor& read) {
        if (packed.FindFileByName(read.name())) return;
        for (int i = 0; i < read.dependency_count(); ++i) BuildPacked(*read.dependency(i));
        pb::FileDescriptorProto file;
        read.CopyTo(&file);
        for (pb::DescriptorProto& message : *file.mutable_message_type()) Pack(message);
        file.clear_service();
        packed.BuildFile(file);
    }
    // Drops all options and then marks the repeated numbers as packed, in nested messages too.
    // Default values aren't options in a descriptor, so they stay, and a Filler with the same seed
    // makes the same choices for both forms.
    static void Pack(pb::DescriptorProto& message) {
        message.clear_options();
        for (pb::FieldDescriptorProto& field : *message.mutable_field()) {
            field.clear_options();
            // Enumerations and bools count as numbers here, since they travel as varints and can
            // be packed as well.
            const bool isNumber = field.type() != pb::FieldDescriptorProto::TYPE_STRING &&
                                  field.type() != pb::FieldDescriptorProto::TYPE_BYTES &&
                                  field.type() != pb::FieldDescriptorProto::TYPE_MESSAGE;
            if (isNumber && field.label() == pb::FieldDescriptorProto::LABEL_REPEATED) {
                field.mutable_options()->set_packed(true);
            }
        }
        for (pb::DescriptorProto& nested : *message.mutable_nested_type()) Pack(nested);
    }

    pb::compiler::DiskSourceTree files;
    pb::compiler::Importer importer;
    pb::DescriptorPool packed;
    const pb::DescriptorPool* pool = nullptr;
    // Declared last and therefore destroyed first, while the pools with the descriptors that its
    // prototypes use still exist.
    pb::DynamicMessageFactory factory;
};

/// Fills every field with a value that isn't its default, so that all of them travel.
class Filler {
public:
    // The standard fixes the sequence of mt19937_64 for each seed, so the seed in a failure
    // message is enough to build the same record again.
    explicit Filler(unsigned seed) : random(seed) {}

    void Fill(pb::Message& message) {
        const pb::Descriptor& type = *message.GetDescriptor();
        for (int i = 0; i < type.field_count(); ++i) {
            const pb::FieldDescriptor& field = *type.field(i);
            if (!field.is_repeated()) {
                FillField(message, field, false);
            } else {
                // A list gets 0 to 3 elements, so empty lists are tried too.
                for (unsigned count = random() % 4; count > 0; --count) FillField(message, field, true);
            }
        }
    }

private:
    // The shift by 0 to 63 bits spreads the numbers over all magnitudes and both signs, and with
    // them over all varint lengths. Without it nearly all of them would need nine or ten bytes. A
    // 0 becomes 3, because 0 is the usual default.
    std::int64_t Number() {
        const std::int64_t number = std::int64_t(random() << 32 | random()) >> random() % 64;
        return number ? number : 3;
    }

    // Sets a single field or appends one element to a list. The helper gets both of Reflection's
    // methods for the type and calls the one that fits.
    void FillField(pb::Message& message, const pb::FieldDescriptor& field, bool isInList) {
        const pb::Reflection& to = *message.GetReflection();
        const auto set = [&](auto add, auto put, auto value) {
            isInList ? (to.*add)(&message, &field, value) : (to.*put)(&message, &field, value);
        };
        using R = pb::Reflection;
        switch (field.cpp_type()) {
            // Bit 6 is always set and bit 1 never, which keeps clear of likely defaults: 0 becomes
            // 64, 20 becomes 84, and -1 becomes -3.
            case Type::CPPTYPE_INT32: set(&R::AddInt32, &R::SetInt32, (std::int32_t(Number()) | 64) & ~2); break;
            case Type::CPPTYPE_INT64: set(&R::AddInt64, &R::SetInt64, Number()); break;
            case Type::CPPTYPE_FLOAT: set(&R::AddFloat, &R::SetFloat, float(Number()) / 7); break;
            case Type::CPPTYPE_BOOL: set(&R::AddBool, &R::SetBool, true); break;
            case Type::CPPTYPE_STRING: {
                // With 1 to 200 letters the length before the text takes one byte up to 127 and
                // two bytes above.
                std::string text(1 + random() % 200, ' ');
                for (char& c : text) c = char('a' + random() % 26);
                set(&R::AddString, &R::SetString, text);
                break;
            }
            case Type::CPPTYPE_ENUM: {
                const pb::EnumDescriptor& type = *field.enum_type();
                // An optional enumeration without a default of its own has its first value as the
                // default, so that one is skipped. With three values the index is 1 + random() %
                // 2, thus 1 or 2. Required fields and list elements are written whatever they hold
                // and may take any value.
                const unsigned first = !isInList && field.is_optional();
                // Only the default is left to choose, and the remainder by 0 below would be
                // undefined, so the field stays unset.
                if (unsigned(type.value_count()) == first) break;
                set(&R::AddEnumValue, &R::SetEnumValue,
                    type.value(int(first + random() % (unsigned(type.value_count()) - first)))->number());
                break;
            }
            case Type::CPPTYPE_MESSAGE:
                // Every single nested record is filled as well, so a record that held itself in a
                // field that isn't a list would never come to an end.
                Fill(isInList ? *to.AddMessage(&message, &field) : *to.MutableMessage(&message, &field));
                break;
            // A contract that starts to use another number type, such as double, fails here until
            // it gets a case above.
            default: FAIL() << field.full_name();
        }
    }

    std::mt19937_64 random;
};

TEST(AllRecords, TravelAsTheStockRuntimeWritesThem) {
    Contract contract(false);
    unsigned seed = 0;
    for (const KnownType& record : Records()) {
        for (int round = 0; round < 20; ++round) {
            const auto message = contract.Make(record.name);
            Filler(++seed).Fill(*message);
            const std::string bytes = message->SerializeAsString();
            // Comparing bytes instead of fields also checks the order of the fields and the length
            // of every number.
            ASSERT_EQ(Recode(record, bytes), bytes) << record.name << " with seed " << seed;
            // The two bytes of the head give 0x40 + (0x3E << 7) = 8000, which is 1000 * 8 + 0:
            // field 1000 as a varint, here with the value 5. It goes in first and has to come out
            // last.
            const std::string unknown = "\xC0\x3E\x05";  // field 1000
            ASSERT_EQ(Recode(record, unknown + bytes), bytes + unknown) << record.name;
        }
    }
}

TEST(AllRecords, AcceptPackedLists) {
    Contract contract(false), packed(true);
    unsigned seed = 0;
    for (const KnownType& record : Records()) {
        const auto plain = contract.Make(record.name), message = packed.Make(record.name);
        Filler(++seed).Fill(*plain);
        // The same seed once more, not the next one: both messages have to hold equal values and
        // differ only in the form of their lists.
        Filler(seed).Fill(*message);
        ASSERT_EQ(Recode(record, message->SerializeAsString()), plain->SerializeAsString()) << record.name;
    }
}

TEST(AllRecords, AreReadOrRefusedWhereverTheyAreCut) {
    Contract contract(false);
    unsigned seed = 0;
    for (const KnownType& record : Records()) {
        const auto message = contract.Make(record.name);
        Filler(++seed).Fill(*message);
        const std::string bytes = message->SerializeAsString();
        for (std::size_t length = 0; length < bytes.size(); ++length) {
            // Exactly as much memory as there are bytes, so that reading beyond them is found.
            const std::vector<char> cut(bytes.begin(), bytes.begin() + std::ptrdiff_t(length));
            bool isRead = true;
            // Only ProtocolError counts as a refusal. Any other exception leaves the test and
            // fails it.
            try {
                ReadAs(record, {cut.data(), cut.size()});
            } catch (const protocol::ProtocolError&) {
                isRead = false;
            }
            // The partial parse accepts missing required fields, so a cut exactly between two
            // fields has to be read by both sides, and a cut within one refused by both.
            ASSERT_EQ(isRead, message->ParsePartialFromArray(cut.data(), int(length))) << record.name;
        }
    }
}

TEST(KnownTypes, HaveTheirKeysByFamilyAndName) {
    const Contract contract(false);
    std::string before;
    int key = 0;
    // A key is the position in the table, which is ordered by "family:name" in lower case. A new
    // type therefore moves the keys of all that come after it. The strict comparison also rules
    // out two equal names.
    for (const KnownType& type : MySerializer::knownTypes()) {
        std::string name = contract.FamilyOf(type) + ":" + type.name;
        for (char& letter : name) letter = char(std::tolower(letter));
        EXPECT_LT(before, name);
        before = name;
        EXPECT_EQ(MySerializer::GetKeyImpl(type.type), key++);
    }
    EXPECT_EQ(MySerializer::GetKeyImpl(typeid(DGAvatarInfo)), 0);
    // A type outside the table gets -1 and no exception.
    EXPECT_EQ(MySerializer::GetKeyImpl(typeid(std::string)), -1);
}

TEST(KnownTypes, AreWrittenAndReadByTheirKeysOnly) {
    using namespace MySerializer;
    // The key comes from the type and the value is passed separately, so the two can be made to
    // disagree.
    const auto write = [](const std::type_info& type, const Value& value) {
        protocol::Encoder encoder;
        Serialize(GetKeyImpl(type), value, encoder);
        return encoder.Take();
    };
    const std::type_info &record = typeid(DGAvatarInfo), &enumeration = typeid(EDBRequestType);
    // An enumeration is written like a record with one field: 08 is field 1 as a varint, 05 the
    // value. Any enumeration or an int may supply the number, but it has to be a value of the
    // key's own type, which 22 is not.
    EXPECT_EQ(write(enumeration, EDBRequestType(5)), "\x08\x05");
    EXPECT_EQ(write(enumeration, GPUpdateOrderResult::EUpdateOrderResult(5)), "\x08\x05");
    EXPECT_EQ(write(enumeration, 5), "\x08\x05");
    EXPECT_THROW(write(enumeration, 22), protocol::ProtocolError);
    // With the key -1 nothing is written, and nothing is thrown either.
    EXPECT_EQ(write(typeid(int), 5), "");
    protocol::Encoder several;
    for (const int each : {5, 6}) Serialize(GetKeyImpl(enumeration), each, several);
    EXPECT_EQ(several.Take(), "\x08\x05\x08\x06");
    for (const Value& wrong : {Value(), Value(5LL), Value(DGCommonDataResult())}) {
        EXPECT_THROW(write(record, wrong), std::bad_cast);
        EXPECT_THROW(write(enumeration, wrong), std::bad_cast);
    }

    EXPECT_EQ(protocol::Decode<EDBRequestType>("\x08\x05"), EDBRequestType(5));
    // Deserialize() takes the bare number without the 08 in front, unlike what Serialize() writes.
    // The first call uses up the 05, the second meets 0x16 = 22 and refuses it.
    protocol::Decoder number("\x05\x16");
    EXPECT_EQ(Deserialize(GetKeyImpl(enumeration), {}, number).As<EDBRequestType>(), EDBRequestType(5));
    EXPECT_THROW(Deserialize(GetKeyImpl(enumeration), {}, number), protocol::ProtocolError);
    DGAvatarInfo known;
    known.avatarID = 7;
    protocol::Decoder nothing("");
    // The value passed in is the one that the bytes are merged into, so without bytes it comes
    // back unchanged.
    EXPECT_EQ(Deserialize(GetKeyImpl(record), known, nothing).As<DGAvatarInfo>(), known);
    EXPECT_FALSE(Deserialize(-1, known, nothing).Content());
}

}  // namespace
