#pragma once

#include "Awaiting.h"
#include "MediaFailure.h"
#include "MediaFiles.h"

#include <QTest>
#include <csignal>
#include <filesystem>
#include <fstream>

/// Makes the sandboxed program that reads recordings hang, and then kills it.
class KilledDecoder {
public:
    KilledDecoder() {
        // This starts the program.
        EXPECT_THROW(await(checkSound(QStringLiteral("/dev/null"))), MediaFailure);
        for (const auto& thread : std::filesystem::directory_iterator("/proc/self/task")) {
            std::ifstream children(thread.path() / "children");
            for (pid_t child = 0; children >> child;)
                if (readsRecordings(child))
                    process = child;
        }
        EXPECT_GT(process, 0);
        if (process > 0)
            ::kill(process, SIGSTOP);
    }
    /// Waits a moment, so that the program has been asked for something.
    void kill() {
        QTest::qWait(300);
        if (process > 0)
            ::kill(std::exchange(process, 0), SIGKILL);
    }
    ~KilledDecoder() { kill(); }
    KilledDecoder(const KilledDecoder&) = delete;

private:
    static bool readsRecordings(pid_t process) {
        std::ifstream file("/proc/" + std::to_string(process) + "/cmdline");
        std::string program, argument;
        return std::getline(file, program, '\0') && std::getline(file, argument, '\0') &&
               program.ends_with("vyn-picture") && argument == "videos";
    }

    pid_t process = 0;
};
