#include "LibraryList.h"

LibraryList::~LibraryList() {
    // Loads that end during the destruction must not start further ones.
    inputs.clear();
}

void LibraryList::open(const Session& session) {
    library = makeSharedDeletedLater<FileLibrary>(session);
    loading.setBinding([this] { return library->loading.value(); });
    error.setBinding([this] { return library->error.value(); });
    hasMore.setBinding([this] { return library->hasMore.value(); });
    empty.setBinding([this] {
        return nothingFits && library->completedLoads > 0 && !loading && !hasMore && error.value().isEmpty();
    });
    inputs.push_back(library->completedLoads.addNotifier([this] { searchOn(); }));
    inputs.push_back(query.addNotifier([this] {
        update();
        searchOn();
    }));
    update();
    refresh();
}

void LibraryList::searchOn() {
    if (!query.value().trimmed().isEmpty() && library->error.value().isEmpty())
        loadMore();
}

void LibraryList::update() {
    std::vector<LibraryFile> files;
    changes.observe([&] { files = library->files; });
    std::erase_if(files,
                  [searched = query.value().trimmed()](const auto& file) { return !file.matches(searched); });
    nothingFits = files.empty();
    show(files);
}

void LibraryList::refresh() {
    loads.start([library = library]() -> Task<> { co_await library->load(false); });
}

void LibraryList::loadMore() {
    loads.start([library = library]() -> Task<> { co_await library->load(true); });
}

void LibraryList::retry() {
    loads.start([library = library]() -> Task<> { co_await library->retry(); });
}

#include "moc_LibraryList.cpp"
