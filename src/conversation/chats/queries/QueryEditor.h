#pragma once

#include "HistoryQuery.h"
#include "Observed.h"

#include <QtQml/qqmlregistration.h>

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

    static QStringList kinds();
    Q_INVOKABLE void setText(const QString& text);
    Q_INVOKABLE void setKind(int kind);

    template <class Change>
    void change(Change change) {
        auto changed = query.value();
        change(changed);
        query = std::move(changed);
    }
};
