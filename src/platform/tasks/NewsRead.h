#pragma once

#include "Answer.h"

#include <functional>

/// Something that is read anew on news. One read brings all the news that came before it began, and however
/// much comes while it is under way, one more follows it.
class NewsRead {
public:
    explicit NewsRead(std::function<Task<>()> read)
        : read(std::move(read)) {}

    /// There is news, for which `catchUp` is going to be called.
    void expect() { due = true; }
    bool isDue() const { return due; }
    bool isReading() const { return bool(work); }
    /// What is read now, for whatever reason, has the news.
    void begin() { due = false; }

    /// Ends when all the news so far has been read; at once if there is none.
    Task<> catchUp();
    /// There is news.
    Task<> now();

private:
    Task<std::monostate> run();

    const std::function<Task<>()> read;
    SharedTask<std::monostate> work;
    bool due = false;
    bool again = false;
};
