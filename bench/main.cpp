#include "Benchmark.h"
#include "Program.h"

#include <QGuiApplication>
#include <algorithm>
#include <cstdio>
#include <cstring>
#include <ctime>
#include <limits>
#include <vector>

namespace {

struct Entry {
    const char* name;
    double maxMilliseconds;
    std::function<std::function<void()>()> prepare;
};

std::vector<Entry>& entries() {
    static std::vector<Entry> all;
    return all;
}

/// The processor time of this process, which doesn't depend on what other programs do.
double processorMilliseconds() {
    timespec time;
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

double fastestRun(const std::function<void()>& work) {
    double fastest = std::numeric_limits<double>::max();
    for (int run = 0; run < 15; ++run) {
        const double start = processorMilliseconds();
        work();
        fastest = std::min(fastest, processorMilliseconds() - start);
    }
    return fastest;
}

} // namespace

Benchmark::Benchmark(const char* name, double maxMilliseconds,
                     std::function<std::function<void()>()> prepare) {
    entries().push_back({name, maxMilliseconds, std::move(prepare)});
}

void printResult(const char* name, double value, double maximum, const char* unit) {
    std::printf("%-50s %10.2f %10.2f %s\n", name, value, maximum, unit);
}

/// Measures everything, or only the figures whose names contain the argument. "program" selects those of the
/// whole program.
int main(int count, char** arguments) {
    if (Program::isOne())
        return Program::run(count, arguments);
    const bool hasDisplay =
        qEnvironmentVariableIsSet("DISPLAY") || qEnvironmentVariableIsSet("WAYLAND_DISPLAY");
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(count, arguments);
    setvbuf(stdout, nullptr, _IOLBF, 0);
    std::printf("%-50s %10s %10s\n", "", "", "at most");
    for (const auto& entry : entries())
        if (count == 1 || strstr(entry.name, arguments[1]))
            printResult(entry.name, fastestRun(entry.prepare()), entry.maxMilliseconds);
    if (count > 1 && strcmp(arguments[1], "program") != 0)
        return 0;
    if (hasDisplay)
        Program::measure();
    else
        std::puts("The program itself needs a display.");
}
