#pragma once

#include "Answer.h"

#include <deque>

/// An asynchronous mutex. Tasks enter one at a time, in the order in which they asked:
///     const auto turn = co_await gate.enter();
/// The turn ends when the returned object is destroyed, or when the waiting task is cancelled.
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
