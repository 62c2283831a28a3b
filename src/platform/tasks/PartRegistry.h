#pragma once

#include "Task.h"

#include <QObject>
#include <typeindex>

/// Base class of the parts in `PartRegistry`. A part lives as long as its owner.
class OwnedPart : public QObject {
public:
    /// Called when the owner ends. Stops the tasks that would otherwise run forever.
    virtual void end() { scope.cancelAll(); }

protected:
    TaskScope scope;

private:
    friend class PartRegistry;
};

/// The parts of an owner: one of each type, created on first use. They are ended and deleted in reverse
/// order, so that a part can rely on those that its constructor has requested.
class PartRegistry {
public:
    PartRegistry() = default;
    PartRegistry(const PartRegistry&) = delete;
    PartRegistry& operator=(const PartRegistry&) = delete;
    ~PartRegistry() {
        while (!parts.empty()) {
            // Ends the tasks before the part's destructor runs, because they use its members.
            parts.back().second->scope.abandonAll();
            parts.pop_back();
        }
    }

    template <class T, class Owner>
    T& get(Owner&& owner) {
        if (T* const known = find<T>())
            return *known;
        auto made = std::make_unique<T>(owner);
        auto& part = *made;
        parts.push_back({typeid(T), std::move(made)});
        if (ended)
            part.end();
        return part;
    }
    /// Returns null if the part hasn't been created.
    template <class T>
    T* find() const {
        for (const auto& [type, part] : parts)
            if (type == typeid(T))
                return static_cast<T*>(part.get());
        return nullptr;
    }

    void end() {
        ended = true;
        for (auto place = parts.size(); place-- > 0;)
            parts[place].second->end();
    }

private:
    std::vector<std::pair<std::type_index, std::unique_ptr<OwnedPart>>> parts;
    bool ended = false;
};

/// Creates a shared object that is deleted by `deleteLater`: never while one of its functions is running, and
/// after the views that are already being deleted.
template <class T, class... Arguments>
std::shared_ptr<T> makeSharedDeletedLater(Arguments&&... arguments) {
    return std::shared_ptr<T>(new T(std::forward<Arguments>(arguments)...),
                              [](T* object) { object->deleteLater(); });
}
