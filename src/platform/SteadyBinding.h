#pragma once

#include <QProperty>
#include <array>

inline void fillPlaces() {
    static const std::array<QProperty<bool>, 64> others;
    for (const auto& other : others)
        static_cast<void>(other.value());
}

/// For a binding that reads values more than four times, and not always as often:
/// `sum.setBinding(steady([this] { ... }))`.
///
/// Every read takes a place in the binding's list of what it depends on. Qt 6.4 crashes when that list grows
/// while one of those beyond the fourth tells of its change. A row of others behind them keeps the list in
/// its place for up to 68 reads.
template <class Function>
auto steady(Function function) {
    return [function = std::move(function)] {
        auto result = function();
        fillPlaces();
        return result;
    };
}
