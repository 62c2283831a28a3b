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
        for (const pid_t child : childrenOf(::getpid()))
            if (readsRecordings(child))
                addWithChildren(child);
        EXPECT_FALSE(processes.empty());
        signal(SIGSTOP);
    }
    /// Waits a moment, so that the program has been asked for something.
    void kill() {
        QTest::qWait(300);
        signal(SIGKILL);
        processes.clear();
    }
    ~KilledDecoder() { signal(SIGKILL); }
    KilledDecoder(const KilledDecoder&) = delete;

private:
    static std::vector<pid_t> childrenOf(pid_t process) {
        std::vector<pid_t> found;
        std::error_code hasEnded;
        for (const auto& thread :
             std::filesystem::directory_iterator("/proc/" + std::to_string(process) + "/task", hasEnded)) {
            std::ifstream children(thread.path() / "children");
            for (pid_t child = 0; children >> child;)
                found.push_back(child);
        }
        return found;
    }
    static bool readsRecordings(pid_t process) {
        std::ifstream file("/proc/" + std::to_string(process) + "/cmdline");
        std::string program, argument;
        return std::getline(file, program, '\0') && std::getline(file, argument, '\0') &&
               program.ends_with("vyn-picture") && argument == "videos";
    }
    /// The sandbox has a process of its own.
    void addWithChildren(pid_t process) {
        processes.push_back(process);
        for (const pid_t child : childrenOf(process))
            addWithChildren(child);
    }
    void signal(int number) const {
        for (const pid_t process : processes)
            ::kill(process, number);
    }

    std::vector<pid_t> processes;
};
