#pragma once

#include "BoxLayout.h"
#include "ViewPool.h"

#include <QQmlComponent>
#include <QVariantMap>
#include <chrono>
#include <map>
#include <optional>
#include <vector>

/// A `BoxLayout` with an item for each entry of a list, like a `Repeater`. But it reuses its items when the
/// entries change, and only sets the properties that differ.
class RecyclingRepeater : public BoxLayout {
    Q_OBJECT
    QML_ELEMENT
    /// Objects whose fields are properties of the items. All entries of a kind need the same fields. Two
    /// fields are no properties: `kind` selects the component. With `estimatedHeight`, the item is only
    /// created when it comes near the visible part of the window, and the entry has this height until then.
    Q_PROPERTY(QVariantList entries MEMBER m_entries WRITE setEntries NOTIFY entriesChanged)
    /// The components by kind.
    Q_PROPERTY(QVariantMap views MEMBER m_views NOTIFY viewsChanged)
    /// The name of the QML files for all other kinds, in which %1 is replaced by the kind. Each file is
    /// loaded on first use. If this is empty, entries of other kinds show nothing.
    Q_PROPERTY(QString files MEMBER m_files NOTIFY viewsChanged)
    /// Additional properties of the views from files.
    Q_PROPERTY(QVariantMap given MEMBER m_given NOTIFY viewsChanged)
    /// An entry that may replace another one later. The list around this item creates a view for it in
    /// advance, when it has time.
    Q_PROPERTY(QVariantMap expected MEMBER m_expected WRITE setExpected)
    /// Whether the views from files are shared with the other repeaters in the same list that set this, too.
    Q_PROPERTY(bool shared MEMBER m_shared NOTIFY viewsChanged)

public:
    using BoxLayout::BoxLayout;
    ~RecyclingRepeater() override;

    void setEntries(const QVariantList& entries);
    void setExpected(const QVariantMap& entry);

Q_SIGNALS:
    void entriesChanged();
    void viewsChanged();

protected:
    QList<QQuickItem*> members() const override;
    void componentComplete() override;
    void itemChange(ItemChange change, const ItemChangeData& data) override;
    void updatePolish() override;

private:
    using Slot = ViewPool::View;

    void fill();
    void show();
    void prepareExpected();
    QRectF visibleArea() const;
    /// Returns the index of an entry that waits for its item within this distance of the visible part.
    std::optional<size_t> nextPending(const QRectF& seen, qreal distance) const;
    void createPending(size_t index);
    void followFrames(QQuickWindow* window);
    /// The list that keeps the shared views, or null.
    ViewPool* sharedPool() const;
    std::vector<Slot>& spare(const QString& kind);
    Slot take(const QString& kind, const QVariantMap& fields);
    /// Lets the list create another view of this kind when it has time.
    void requestSpareView(const QString& kind, const QVariantMap& fields);
    void recycle(Slot slot);
    /// The component from the file for this kind, or null.
    QQmlComponent* inFile(const QString& kind) const;
    QQuickItem* make(const QString& kind, const QVariantMap& fields);

    QVariantList m_entries;
    QVariantMap m_expected;
    QVariantMap m_views;
    QString m_files;
    QVariantMap m_given;
    bool m_shared = false;
    /// Entries that wait for their item have an empty item instead, and no kind.
    std::vector<Slot> m_shown;
    QMetaObject::Connection m_frames;
    /// How long items have been created since the last frame.
    std::chrono::nanoseconds m_spent{};
    std::map<QString, std::vector<Slot>> m_spare;
};
