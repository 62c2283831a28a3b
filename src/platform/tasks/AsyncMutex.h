#pragma once

#include "SharedPromise.h"

#include <deque>

/// An asynchronous mutex. Tasks enter one at a time, in the order in which they asked:
///     const auto lock = co_await mutex.lock();
/// The lock is released when the returned object is destroyed, or when the waiting task is cancelled.
class AsyncMutex {
public:
    class Lock {
    public:
        explicit Lock(std::shared_ptr<std::deque<Lock*>> queue)
            : queue(std::move(queue)) {
            this->queue->push_back(this);
            wakeFirst();
        }
        ~Lock() {
            std::erase(*queue, this);
            wakeFirst();
        }
        Lock(const Lock&) = delete;

    private:
        friend class AsyncMutex;
        void wakeFirst() const {
            if (!queue->empty())
                queue->front()->ready.resolve({});
        }

        std::shared_ptr<std::deque<Lock*>> queue;
        SharedPromise<std::monostate> ready;
    };

    Task<std::unique_ptr<Lock>> lock() {
        auto newLock = std::make_unique<Lock>(queue);
        co_await newLock->ready;
        co_return newLock;
    }

private:
    std::shared_ptr<std::deque<Lock*>> queue = std::make_shared<std::deque<Lock*>>();
};
