// Finds what lies near a place without asking all: boxes in halves of halves, each half with a box around it.
#pragma once

#include <algorithm>
#include <vector>

#include "engine/Math.h"

namespace engine {

struct Box {
    Vector3 low, high;

    bool Touches(const Box& other) const {
        return low.x <= other.high.x && other.low.x <= high.x && low.y <= other.high.y && other.low.y <= high.y &&
               low.z <= other.high.z && other.low.z <= high.z;
    }
    Box With(const Box& other) const {
        return {{std::min(low.x, other.low.x), std::min(low.y, other.low.y), std::min(low.z, other.low.z)},
                {std::max(high.x, other.high.x), std::max(high.y, other.high.y), std::max(high.z, other.high.z)}};
    }
    Box Wider(float by) const { return {low - Vector3{by, by, by}, high + Vector3{by, by, by}}; }
    Vector3 Middle() const { return (low + high) / 2; }
};

class BoxTree {
public:
    void Build(std::vector<Box> all) {
        boxes = std::move(all);
        order.resize(boxes.size());
        for (std::size_t i = 0; i < order.size(); ++i) order[i] = i;
        halves.clear();
        if (!boxes.empty()) Split({0, 0, boxes.size()});
        places.resize(order.size());
        for (std::size_t i = 0; i < order.size(); ++i) places[order[i]] = i;
    }

    /// The box has another place from now on. What is around it only grows, so after long ways build the tree anew.
    void Move(std::size_t index, const Box& box) {
        boxes[index] = box;
        for (Half at{0, 0, boxes.size()};;) {
            halves[at.number] = halves[at.number].With(box);
            if (at.IsLeaf()) return;
            at = places[index] < at.Middle() ? at.First() : at.Second();
        }
    }

    /// Calls use(index) for every box that touches this one.
    template <class Use>
    void ForEachNear(const Box& box, const Use& use) const {
        if (!boxes.empty()) Visit({0, 0, boxes.size()}, box, use);
    }

private:
    /// A part of the order, and its number among all.
    struct Half {
        std::size_t number, begin, end;

        bool IsLeaf() const { return end - begin <= 4; }
        std::size_t Middle() const { return (begin + end) / 2; }
        Half First() const { return {2 * number + 1, begin, Middle()}; }
        Half Second() const { return {2 * number + 2, Middle(), end}; }
    };

    void Split(Half half) {
        Box around = boxes[order[half.begin]];
        Box middles{around.Middle(), around.Middle()};
        for (std::size_t i = half.begin + 1; i < half.end; ++i) {
            const Box& box = boxes[order[i]];
            around = around.With(box);
            middles = middles.With({box.Middle(), box.Middle()});
        }
        if (halves.size() <= half.number) halves.resize(half.number + 1);
        halves[half.number] = around;
        if (half.IsLeaf()) return;
        const Vector3 size = middles.high - middles.low;
        float Vector3::*const axis = size.x >= size.y && size.x >= size.z ? &Vector3::x
                                     : size.z >= size.y                   ? &Vector3::z
                                                                          : &Vector3::y;
        const auto begin = order.begin();
        std::nth_element(begin + std::ptrdiff_t(half.begin), begin + std::ptrdiff_t(half.Middle()),
                         begin + std::ptrdiff_t(half.end), [&](std::size_t a, std::size_t b) {
                             return boxes[a].low.*axis + boxes[a].high.*axis < boxes[b].low.*axis + boxes[b].high.*axis;
                         });
        Split(half.First());
        Split(half.Second());
    }

    template <class Use>
    void Visit(Half half, const Box& box, const Use& use) const {
        if (!halves[half.number].Touches(box)) return;
        if (!half.IsLeaf()) {
            Visit(half.First(), box, use);
            Visit(half.Second(), box, use);
            return;
        }
        for (std::size_t i = half.begin; i < half.end; ++i) {
            if (boxes[order[i]].Touches(box)) use(order[i]);
        }
    }

    std::vector<Box> boxes;
    std::vector<std::size_t> order, places;  // what stands where, and where each stands
    std::vector<Box> halves;                 // around each half; those of number n are 2n + 1 and 2n + 2
};

}  // namespace engine
