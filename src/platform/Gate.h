#pragma once

#include "Answer.h"

#include <deque>

/// Lets one task at a time through, in the order in which they came:
///     const auto turn = co_await gate.enter();
/// The turn ends when it is destroyed, also by the end of a task that still waits for it.
class Gate {
public:
    class Turn;
    Task<std::unique_ptr<Turn>> enter() {
        auto turn = std::make_unique<Turn>(turns);
        const auto ready = turn->ready;
        co_await ready;
        co_return turn;
    }

private:
    using Turns = std::deque<Turn*>;
    std::shared_ptr<Turns> turns = std::make_shared<Turns>();
};

class Gate::Turn {
public:
    explicit Turn(std::shared_ptr<Turns> turns)
        : turns(std::move(turns)) {
        this->turns->push_back(this);
        letFirstThrough();
    }
    ~Turn() {
        std::erase(*turns, this);
        letFirstThrough();
    }

private:
    friend class Gate;
    void letFirstThrough() {
        if (!turns->empty())
            turns->front()->ready.give({});
    }

    std::shared_ptr<Turns> turns;
    Answer<std::monostate> ready;
};
