/*
 * Turns a guild and its members into a byte stream and back. Writing and reading must keep the
 * same order of fields, since the stream is read by position. Each member is a record of its own
 * inside the guild's stream, preceded by its size.
 */
#include "data/Guild.h"

#include <stdexcept>

namespace {

constexpr int fieldCount = 5;  // of both; readers ignore it

}  // namespace

DBByteStream AGildMateData::OnWrite() const {
    DBByteStream stream;
    stream.WriteInt(fieldCount);
    stream.WriteInt64(avatarID);
    stream.WriteString(avatarName);
    stream.WriteInt64(gildExp);
    stream.WriteInt(level);
    stream.WriteInt(int(auth));
    return stream;
}

// Takes the stream by value, so the caller's read position is not touched.
void AGildMateData::OnRead(DBByteStream stream) {
    stream.ReadInt();
    avatarID = stream.ReadInt64();
    avatarName = stream.ReadString();
    gildExp = stream.ReadInt64();
    level = stream.ReadInt();
    auth = EGildAuth(stream.ReadInt());
}

DBByteStream AGildData::OnWrite() const {
    DBByteStream stream;
    stream.WriteInt(fieldCount);
    stream.WriteInt64(id);
    stream.WriteString(gildName);
    stream.WriteInt64(gildExp);
    stream.WriteInt(gildLevel);
    stream.WriteInt(int(dGildMates.size()));
    for (const auto& [avatar, mate] : dGildMates) {
        const DBByteStream entry = mate.OnWrite();
        stream.WriteInt(int(entry.Data().size()));
        stream.WriteByteArray(entry.Data());
    }
    return stream;
}

void AGildData::OnRead(DBByteStream& stream) {
    // Filled apart from this object and moved over at the end, so a throw on the way leaves the
    // old guild whole.
    AGildData read;
    stream.ReadInt();
    read.id = stream.ReadInt64();
    read.gildName = stream.ReadString();
    read.gildExp = stream.ReadInt64();
    read.gildLevel = stream.ReadInt();
    for (int rest = stream.ReadInt(); rest > 0; --rest) {
        const int size = stream.ReadInt();
        // Checked before the cast is used for reading, as a negative size would turn into a huge
        // one.
        if (size <= 0 || std::size_t(size) > stream.Remaining())
            throw std::runtime_error("the guild's data is damaged");
        AGildMateData mate;
        mate.OnRead(DBByteStream(stream.ReadByteArray(std::size_t(size))));
        // If an avatar occurs twice, the later record wins.
        read.dGildMates.insert_or_assign(mate.avatarID, mate);
    }
    *this = std::move(read);
}
