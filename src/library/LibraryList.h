#pragma once

#include "DeferredObserver.h"
#include "FileLibrary.h"
#include "ViewModel.h"

/// Base class for lists of the account's files. A search loads all pages.
class LibraryList : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Use a derived class.")
    OBSERVED(QString, query)
    DERIVED(bool, loading)
    DERIVED(QString, error)
    DERIVED(bool, hasMore)
    /// All files are loaded, and none of them is shown.
    DERIVED(bool, empty)

public:
    ~LibraryList() override;

    Q_INVOKABLE void loadMore();
    Q_INVOKABLE void retry();
    /// Loads the list again.
    Q_INVOKABLE void refresh();

    std::shared_ptr<FileLibrary> library;

protected:
    void open(const Session& session);
    /// Shows the files that match the search.
    virtual void show(const std::vector<LibraryFile>& files) = 0;
    void update();

private:
    void searchOn();

    ObservedValue<bool> nothingFits;
    DeferredObserver changes{[this] { update(); }};
    std::vector<QPropertyNotifier> inputs;
    TaskScope loads;
};
