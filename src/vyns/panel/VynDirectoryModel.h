#pragma once

#include "DeferredObserver.h"
#include "RowModel.h"
#include "ViewModel.h"
#include "VynInfoModel.h"

struct VynRow {
    QString id;
    ManagedVyn vyn;

    bool operator==(const VynRow&) const = default;
};
BOOST_DESCRIBE_STRUCT(VynRow, (), (id, vyn))

/// A searchable list of the user's agents.
class VynDirectoryModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    using Rows = RowModel<VynRow, &VynRow::id>;

    OBSERVED(VynInfoModel*, info)
    /// Whether to list only agents that can become the main one.
    OBSERVED(bool, choosing)
    OBSERVED(QString, query)
    ROWS(Rows, rows)
    /// Whether there are no agents at all, whatever the search.
    DERIVED(bool, empty)

public:
    Q_INVOKABLE void choose(int row);

Q_SIGNALS:
    void chosen(const ManagedVyn& vyn);

private:
    void begin() override { update(); }
    void update();
    bool isWanted(const ManagedVyn& vyn) const;

    DeferredObserver sources{[this] { update(); }};
};
