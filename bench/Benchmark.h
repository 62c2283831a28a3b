#pragma once

#include <functional>

/// A benchmark and its time limit. Define it as a global constant in any file of this folder: the constructor
/// registers it.
struct Benchmark {
    /// `prepare` isn't measured. It returns the function to be measured.
    Benchmark(const char* name, double maxMilliseconds, std::function<std::function<void()>()> prepare);
};

/// Prints a row of the table, for values that aren't measured by a `Benchmark`.
void printResult(const char* name, double value, double maximum, const char* unit = "ms");
