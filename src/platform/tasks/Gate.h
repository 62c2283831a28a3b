#pragma once

#include "Answer.h"

#include <deque>

/// An asynchronous mutex: it lets one task at a time through, in the order in which they came:
///     const auto turn = co_await gate.enter();
/// The turn ends when it is destroyed, also by the end of a task that still waits for it.
class Gate {
public:
    class Turn {
    public:
        explicit Turn(std::shared_ptr<std::deque<Turn*>> turns)
            : turns(std::move(turns)) {
            this->turns->push_back(this);
            letFirstThrough();
        }
        ~Turn() {
            std::erase(*turns, this);
            letFirstThrough();
        }
        Turn(const Turn&) = delete;

    private:
        friend class Gate;
        void letFirstThrough() const {
            if (!turns->empty())
                turns->front()->ready.give({});
        }

        std::shared_ptr<std::deque<Turn*>> turns;
        Answer<std::monostate> ready;
    };

    Task<std::unique_ptr<Turn>> enter() {
        auto turn = std::make_unique<Turn>(turns);
        co_await turn->ready;
        co_return turn;
    }

private:
    std::shared_ptr<std::deque<Turn*>> turns = std::make_shared<std::deque<Turn*>>();
};
