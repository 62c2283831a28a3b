#pragma once

#include <QFile>
#include <gtest/gtest.h>

/// Measures the peak memory usage of this process from now on.
class PeakMemory {
public:
    PeakMemory() {
        QFile order("/proc/self/clear_refs");
        EXPECT_TRUE(order.open(QIODevice::WriteOnly | QIODevice::Unbuffered) && order.write("5") == 1);
        before = maximum();
    }

    /// The increase since this object was created, in megabytes.
    double taken() const { return maximum() - before; }

private:
    static double maximum() {
        QFile status("/proc/self/status");
        EXPECT_TRUE(status.open(QIODevice::ReadOnly));
        const auto text = status.readAll();
        return text.mid(text.indexOf("VmHWM:") + 6).trimmed().split(' ').first().toDouble() / 1024;
    }

    double before = 0;
};
