#pragma once

#include "KeepsViews.h"
#include "Stack.h"

#include <QQmlComponent>
#include <QVariantMap>
#include <map>
#include <vector>

/// A stack with an item for each entry of a list, like that of a Repeater. But it keeps the items that it has
/// made: when entries come, change or go, the items serve others, and only what differs is written anew.
class Slots : public Stack {
    Q_OBJECT
    QML_ELEMENT
    /// Objects whose fields are properties of the items, all of them for each of a kind. The field `kind` is
    /// none: it chooses the component.
    Q_PROPERTY(QVariantList entries MEMBER m_entries WRITE setEntries NOTIFY entriesChanged)
    /// The components by kind.
    Q_PROPERTY(QVariantMap views MEMBER m_views NOTIFY viewsChanged)
    /// The name of the files that have the views of all other kinds, each read when it is first wanted. %1
    /// stands for the kind. Without it, entries of other kinds show nothing.
    Q_PROPERTY(QString files MEMBER m_files NOTIFY viewsChanged)
    /// Properties of the views in files, besides the fields.
    Q_PROPERTY(QVariantMap given MEMBER m_given NOTIFY viewsChanged)
    /// An entry that may come in place of another one: the list that keeps what is shared has a view for it
    /// made, once it has time.
    Q_PROPERTY(QVariantMap expected MEMBER m_expected WRITE setExpected)
    /// The views in files also serve the others in the same list that have this, too.
    Q_PROPERTY(bool shared MEMBER m_shared NOTIFY viewsChanged)

public:
    using Stack::Stack;

    void setEntries(const QVariantList& entries);
    void setExpected(const QVariantMap& entry);

Q_SIGNALS:
    void entriesChanged();
    void viewsChanged();

protected:
    QList<QQuickItem*> members() const override;
    void componentComplete() override;

private:
    using Slot = KeepsViews::View;

    void fill();
    void show();
    void expect();
    /// The list that keeps what is shared; null without one.
    KeepsViews* keeper() const;
    std::vector<Slot>& spare(const QString& kind);
    Slot take(const QString& kind, const QVariantMap& fields);
    /// Has the list make one more of a kind, once it has time.
    void restock(const QString& kind, const QVariantMap& fields);
    void put(Slot slot);
    /// The component in the file of that kind; null without one.
    QQmlComponent* inFile(const QString& kind) const;
    QQuickItem* make(const QString& kind, const QVariantMap& fields);

    QVariantList m_entries;
    QVariantMap m_expected;
    QVariantMap m_views;
    QString m_files;
    QVariantMap m_given;
    bool m_shared = false;
    std::vector<Slot> m_shown;
    std::map<QString, std::vector<Slot>> m_spare;
};
