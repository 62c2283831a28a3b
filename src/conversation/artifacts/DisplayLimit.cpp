#include "DisplayLimit.h"

#include <QLibrary>
#include <algorithm>
#include <sys/resource.h>
#include <wayland-server-core.h>

namespace {

/// The functions of the display's libraries. The libraries are loaded with the first display, because linking
/// them would slow down every start of the program.
struct DisplayFunctions {
    QLibrary qt{QStringLiteral("Qt6WaylandCompositor"), 6};
    QLibrary library{QStringLiteral("wayland-server"), 0};
    /// `QWaylandCompositor::display`.
    wl_display* (*of)(const QObject* compositor) =
        reinterpret_cast<decltype(of)>(qt.resolve("_ZNK18QWaylandCompositor7displayEv"));
#define FUNCTION(name)                                                                                       \
    decltype(&wl_##name) name = reinterpret_cast<decltype(&wl_##name)>(library.resolve("wl_" #name))
    FUNCTION(client_add_destroy_listener);
    FUNCTION(client_add_resource_created_listener);
    FUNCTION(client_for_each_resource);
    FUNCTION(client_post_no_memory);
    FUNCTION(display_add_client_created_listener);
    FUNCTION(list_remove);
#undef FUNCTION
};

DisplayFunctions& display() {
    static DisplayFunctions functions;
    return functions;
}

/// The maximum number of objects of a page. A page with an open list has a few dozen.
constexpr int maxObjects = 5000;

/// Lets this program open more files. A hacked page could send 1024 open files to its display, which keeps
/// them until the page ends. This is also how many files a program can usually have.
void allowMoreFiles() {
    constexpr rlim_t enough = 4096;
    rlimit files;
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = std::max(files.rlim_cur, std::min(files.rlim_max, enough));
    setrlimit(RLIMIT_NOFILE, &files);
}

int objectsOf(wl_client* program) {
    int count = 0;
    display().client_for_each_resource(
        program,
        [](wl_resource*, void* count) {
            ++*static_cast<int*>(count);
            return WL_ITERATOR_CONTINUE;
        },
        &count);
    return count;
}

/// Counts the objects of one program while it is connected.
struct Count {
    // Has to be the first member, because the address that the library passes to `notify` is cast to `Count`.
    wl_listener created{};
    wl_listener ended{};
    wl_client* program;
    DisplayLimit* limit;
    /// The number of objects created since the last complete count.
    int newObjects = 0;

    Count(wl_client* program, DisplayLimit* limit)
        : program(program)
        , limit(limit) {
        created.notify = [](wl_listener* self, void*) { reinterpret_cast<Count*>(self)->add(); };
        ended.notify = [](wl_listener* self, void*) {
            Count* count = nullptr;
            delete wl_container_of(self, count, ended);
        };
        display().client_add_resource_created_listener(program, &created);
        display().client_add_destroy_listener(program, &ended);
    }

    /// Otherwise, the library would access the deleted listener.
    ~Count() { display().list_remove(&created.link); }

    void add() {
        if (++newObjects < maxObjects)
            return;
        newObjects = 0;
        if (objectsOf(program) < maxObjects)
            return;
        display().client_post_no_memory(program);
        Q_EMIT limit->exceeded();
    }
};

} // namespace

struct DisplayLimit::Programs {
    wl_listener connected{};
    DisplayLimit* limit;
};

DisplayLimit::DisplayLimit() = default;
// The listener doesn't have to be removed, because the display is deleted before its children.
DisplayLimit::~DisplayLimit() = default;

void DisplayLimit::componentComplete() {
    allowMoreFiles();
    programs.reset(new Programs{.limit = this});
    programs->connected.notify = [](wl_listener* self, void* program) {
        new Count(static_cast<wl_client*>(program), reinterpret_cast<Programs*>(self)->limit);
    };
    display().display_add_client_created_listener(display().of(parent()), &programs->connected);
}

#include "moc_DisplayLimit.cpp"
