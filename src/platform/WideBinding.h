#pragma once

#include <utility>

/// To be called inside a binding.
void followPlaceholders();

/// A binding that reads values more than three times, and not always as many. Qt 6.4 crashes when a change makes it
/// read more than it has room for, so this one starts with room for sixty.
///     title.setBinding(wideBinding([this] { ... }));
template <class Work>
auto wideBinding(Work work) {
    return [work = std::move(work), begun = false]() mutable {
        if (!std::exchange(begun, true))
            followPlaceholders();
        return work();
    };
}
