#pragma once

#include <functional>

/// Something whose speed matters, with the time that it may take at the most. Define one anywhere in this
/// folder.
struct Figure {
    /// `prepare` returns the work to be measured.
    Figure(const char* name, double mostMilliseconds, std::function<std::function<void()>()> prepare);
};

/// A line of the table, for what is measured in another way.
void printFigure(const char* name, double value, double most, const char* unit = "ms");
