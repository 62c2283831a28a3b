#pragma once

#include "Task.h"

#include <QObject>
#include <typeindex>

/// What belongs to something that has a life of its own, and shares it.
class Belonging : public QObject {
public:
    /// The life ends: what would go on without an end stops here.
    virtual void end() { scope.cancelAll(); }

protected:
    TaskScope scope;

private:
    friend class Belongings;
};

/// A registry of an owner's parts by type: of each type one, made when it is first asked for. The last one
/// made ends and goes first, so that each can rely on those that it has asked for while it was made.
class Belongings {
public:
    Belongings() = default;
    Belongings(const Belongings&) = delete;
    Belongings& operator=(const Belongings&) = delete;
    ~Belongings() {
        while (!parts.empty()) {
            // While the part is still whole.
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
    /// Null while nobody has asked for it.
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
    std::vector<std::pair<std::type_index, std::unique_ptr<Belonging>>> parts;
    bool ended = false;
};

/// A shared object that the event loop deletes: not while it is at work, and after the views that are about
/// to go.
template <class T, class... Arguments>
std::shared_ptr<T> makeForViews(Arguments&&... arguments) {
    return std::shared_ptr<T>(new T(std::forward<Arguments>(arguments)...),
                              [](T* object) { object->deleteLater(); });
}
