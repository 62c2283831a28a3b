#include "Figure.h"

#include <QGuiApplication>
#include <algorithm>
#include <cstdio>
#include <ctime>
#include <vector>

namespace {

struct Entry {
    const char* name;
    double mostMilliseconds;
    std::function<std::function<void()>()> prepare;
};

std::vector<Entry>& entries() {
    static std::vector<Entry> all;
    return all;
}

/// The program's own work: what else the computer does shall not count.
double processorMilliseconds() {
    timespec time;
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

double median(const std::function<void()>& work) {
    std::vector<double> times;
    for (int run = 0; run < 15; ++run) {
        const double start = processorMilliseconds();
        work();
        times.push_back(processorMilliseconds() - start);
    }
    std::ranges::nth_element(times, times.begin() + 7);
    return times[7];
}

} // namespace

Figure::Figure(const char* name, double mostMilliseconds, std::function<std::function<void()>()> prepare) {
    entries().push_back({name, mostMilliseconds, std::move(prepare)});
}

int main(int count, char** arguments) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(count, arguments);
    std::printf("%-50s %10s %10s\n", "", "ms", "at most");
    for (const auto& entry : entries())
        std::printf("%-50s %10.2f %10.2f\n", entry.name, median(entry.prepare()), entry.mostMilliseconds);
}
