// The codec beside the classes that the stock Protocol Buffers compiler makes of the same contract.
#include <benchmark/benchmark.h>

#include "common.pb.h"

#include "protocol/common.h"

namespace {

/// A city's worth of moving players.
GCMoveResultData MoveOfMany() {
    GCMoveResultData move;
    for (int i = 0; i < 50; ++i) {
        auto& avatar = move.lAvatars.emplace_back();
        avatar.avatarID = 1'000'000'007LL * (i + 1);
        avatar.avatarLevel = 10 + i;
        avatar.avatarContent = 10001 + i % 3;
        avatar.avatarName = "Wanderer" + std::to_string(i);
        avatar.targetX = 12.5f + float(i);
        avatar.targetY = 0.25f;
        avatar.targetZ = -7.125f * float(i);
        avatar.rotationY = 90;
        avatar.avatarSuitID1 = 20001 + i;
        avatar.bMoving = i % 2 == 0;
    }
    return move;
}

void EncodeOurs(benchmark::State& state) {
    const GCMoveResultData move = MoveOfMany();
    for (auto _ : state) benchmark::DoNotOptimize(protocol::Encode(move));
}
void EncodeStock(benchmark::State& state) {
    stock::GCMoveResultData move;
    move.ParseFromString(protocol::Encode(MoveOfMany()));
    for (auto _ : state) benchmark::DoNotOptimize(move.SerializeAsString());
}
void DecodeOurs(benchmark::State& state) {
    const std::string bytes = protocol::Encode(MoveOfMany());
    for (auto _ : state) benchmark::DoNotOptimize(protocol::Decode<GCMoveResultData>(bytes));
}
void DecodeStock(benchmark::State& state) {
    const std::string bytes = protocol::Encode(MoveOfMany());
    for (auto _ : state) {
        stock::GCMoveResultData move;
        benchmark::DoNotOptimize(move.ParseFromString(bytes));
    }
}
BENCHMARK(EncodeOurs)->Name("50 moving avatars: encode")->Unit(benchmark::kMicrosecond);
BENCHMARK(EncodeStock)->Name("50 moving avatars: encode, stock")->Unit(benchmark::kMicrosecond);
BENCHMARK(DecodeOurs)->Name("50 moving avatars: decode")->Unit(benchmark::kMicrosecond);
BENCHMARK(DecodeStock)->Name("50 moving avatars: decode, stock")->Unit(benchmark::kMicrosecond);

}  // namespace
