#pragma once

#include "FileLibrary.h"
#include "Follower.h"
#include "ViewModel.h"

/// The account's library in a view of its own. A search goes on until it has seen all files.
class LibraryList : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Each view has a kind of its own.")
    OBSERVED(QString, query)
    DERIVED(bool, loading)
    DERIVED(QString, error)
    DERIVED(bool, hasMore)
    /// All has been read, and nothing of it is shown.
    DERIVED(bool, empty)

public:
    ~LibraryList() override;

    Q_INVOKABLE void loadMore();
    Q_INVOKABLE void retry();
    /// Reads it anew.
    Q_INVOKABLE void refresh();

    std::shared_ptr<FileLibrary> library;

protected:
    void open(const Session& session);
    /// Shows these, which fit the search.
    virtual void show(const std::vector<LibraryFile>& files) = 0;
    void update();

private:
    void searchOn();

    ObservedValue<bool> nothingFits;
    Follower changes{[this] { update(); }};
    std::vector<QPropertyNotifier> inputs;
    TaskScope loads;
};
