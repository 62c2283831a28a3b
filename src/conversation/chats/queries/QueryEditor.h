#pragma once

#include "HistoryQuery.h"
#include "Observed.h"

#include <QtQml/qqmlregistration.h>

/// What is searched for, and which of the things found was opened last.
struct SearchPlace {
    HistoryQuery query;
    /// The identity of its row; empty for none.
    QString opened;
    /// How many rows stood before it.
    int row = 0;
    bool operator==(const SearchPlace&) const = default;
};

/// A search that the user is putting together, as the views see it.
class QueryEditor : public QObject {
    Q_OBJECT
    QML_ELEMENT
    DERIVED(QString, text)
    /// The kind of message, one of `kinds`.
    DERIVED(int, kind)
    /// A sender or a day is chosen.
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
