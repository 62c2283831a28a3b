#pragma once

#include "HistoryQuery.h"
#include "Observed.h"

#include <QtQml/qqmlregistration.h>

/// A search, and the result that was opened last.
struct SearchPlace {
    HistoryQuery query;
    /// The id of the opened row, or empty.
    QString opened;
    /// The index of the opened row.
    int row = 0;
    bool operator==(const SearchPlace&) const = default;
};

/// The search that the user is entering, as properties for views.
class QueryEditor : public QObject {
    Q_OBJECT
    QML_ELEMENT
    DERIVED(QString, text)
    /// The index of the selected kind in `kinds`.
    DERIVED(int, kind)
    /// A sender or a date is selected.
    DERIVED(bool, filtered)
    Q_PROPERTY(QStringList kinds READ kinds CONSTANT)

public:
    QueryEditor();

    ObservedValue<HistoryQuery> query;

    SearchPlace place() const { return {query, opened, row}; }
    void restore(const SearchPlace& place);
    void open(const QString& hit, int row);

    static QStringList kinds();
    Q_INVOKABLE void setText(const QString& text);
    Q_INVOKABLE void setKind(int kind);

    template <class Change>
    void change(Change change) {
        auto changed = query.value();
        change(changed);
        if (changed != query)
            restore({.query = std::move(changed)});
    }

private:
    QString opened;
    int row = 0;
};
