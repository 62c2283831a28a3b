#include "RecyclingRepeater.h"

#include "ItemIncubator.h"

#include <QQmlEngine>
#include <QScopedValueRollback>
#include <algorithm>

namespace {

void write(QQuickItem& item, const QVariantMap& old, const QVariantMap& fields) {
    for (auto field = fields.begin(); field != fields.end(); ++field)
        if (old.value(field.key()) != field.value())
            item.setProperty(field.key().toUtf8().constData(), field.value());
}

/// Returns the component of a QML file. The engine owns it, so that each file is loaded only once.
QQmlComponent& componentOf(const QString& file, QQmlEngine& engine) {
    if (auto* const known = engine.findChild<QQmlComponent*>(file, Qt::FindDirectChildrenOnly))
        return *known;
    auto* const component = new QQmlComponent(&engine, QUrl("qrc:/qt/qml/Vyn/" + file + ".qml"), &engine);
    component->setObjectName(file);
    return *component;
}

} // namespace

void RecyclingRepeater::setEntries(const QVariantList& entries) {
    if (m_entries == entries)
        return;
    m_entries = entries;
    const auto change = [self = QPointer(this)] {
        if (self)
            self->fill();
    };
    auto* const list = sharedPool();
    if (isComponentComplete() && (!list || !list->postpone(change)))
        fill();
    Q_EMIT entriesChanged();
}

void RecyclingRepeater::setExpected(const QVariantMap& entry) {
    m_expected = entry;
    if (isComponentComplete())
        prepareExpected();
}

QList<QQuickItem*> RecyclingRepeater::members() const {
    QList<QQuickItem*> items;
    for (const auto& slot : m_shown)
        if (slot.item)
            items.append(slot.item);
    return items;
}

void RecyclingRepeater::componentComplete() {
    fill();
    prepareExpected();
    BoxLayout::componentComplete();
}

void RecyclingRepeater::fill() {
    {
        const QScopedValueRollback changing(m_changing, true);
        show();
    }
    arrange();
}

void RecyclingRepeater::show() {
    auto before = std::exchange(m_shown, {});
    const auto kindAt = [this](size_t index) {
        return index < size_t(m_entries.size())
                   ? m_entries[qsizetype(index)].toMap().value(u"kind"_qs).toString()
                   : QString();
    };
    // Release these items first, so that entries that have moved can reuse them.
    for (size_t index = 0; index < before.size(); ++index)
        if (before[index].kind != kindAt(index))
            recycle(std::exchange(before[index], {}));
    std::vector<Slot> shown;
    bool inOrder = true;
    for (size_t index = 0; index < size_t(m_entries.size()); ++index) {
        auto fields = m_entries[qsizetype(index)].toMap();
        const auto kind = fields.take(QStringLiteral("kind")).toString();
        if (index < before.size() && before[index].kind == kind) {
            auto& slot = shown.emplace_back(std::exchange(before[index], {}));
            if (slot.item)
                write(*slot.item, slot.fields, fields);
            slot.fields = fields;
        } else {
            shown.push_back(take(kind, fields));
            inOrder = inOrder && index >= before.size();
        }
    }
    m_shown = std::move(shown);
    // The tab order follows the order of the children.
    const auto items = members();
    for (qsizetype index = 1; !inOrder && index < items.size(); ++index)
        items[index]->stackAfter(items[index - 1]);
}

ViewPool* RecyclingRepeater::sharedPool() const {
    for (auto* around = parentItem(); m_shared && around; around = around->parentItem())
        if (auto* const list = dynamic_cast<ViewPool*>(around))
            return list;
    return nullptr;
}

std::vector<RecyclingRepeater::Slot>& RecyclingRepeater::spare(const QString& kind) {
    auto* const list = m_views.contains(kind) ? nullptr : sharedPool();
    return list ? list->spareViews[kind] : m_spare[kind];
}

RecyclingRepeater::Slot RecyclingRepeater::take(const QString& kind, const QVariantMap& fields) {
    auto& spare = this->spare(kind);
    std::erase_if(spare, [](const Slot& slot) { return !slot.item; });
    if (spare.size() <= 1)
        requestSpareView(kind, fields);
    if (spare.empty())
        return {kind, fields, make(kind, fields)};
    // Prefer views that already belong to this item.
    auto found = std::ranges::find(spare, this, [](const Slot& slot) { return slot.item->parentItem(); });
    if (found == spare.end())
        --found;
    auto slot = std::move(*found);
    spare.erase(found);
    if (slot.item->parentItem() != this) {
        slot.item->setParent(this);
        slot.item->setParentItem(this);
        write(*slot.item, {}, m_given);
    }
    write(*slot.item, slot.fields, fields);
    slot.fields = fields;
    slot.item->setVisible(true);
    return slot;
}

void RecyclingRepeater::prepareExpected() {
    auto fields = m_expected;
    const auto kind = fields.take(QStringLiteral("kind")).toString();
    if (!kind.isEmpty() && spare(kind).empty())
        requestSpareView(kind, fields);
}

void RecyclingRepeater::requestSpareView(const QString& kind, const QVariantMap& fields) {
    auto* const list = m_views.contains(kind) ? nullptr : sharedPool();
    if (!list)
        return;
    // Use empty values, so that the view doesn't lay out or load anything yet.
    QVariantMap blank;
    for (auto field = fields.begin(); field != fields.end(); ++field)
        blank.insert(field.key(), QVariant(field.value().metaType()));
    const auto make = [self = QPointer(this), kind, blank] {
        if (self)
            self->recycle({kind, blank, self->make(kind, blank)});
    };
    // Do this in two steps, because loading the file for the first time takes as long as creating the view.
    list->missingViews.insert_or_assign(kind, [self = QPointer(this), list, kind, make] {
        if (self && self->inFile(kind))
            list->missingViews.insert_or_assign(kind, make);
    });
}

void RecyclingRepeater::recycle(Slot slot) {
    if (!slot.item)
        return;
    slot.item->setVisible(false);
    if (auto* const list = m_views.contains(slot.kind) ? nullptr : sharedPool())
        list->missingViews.erase(slot.kind);
    spare(slot.kind).push_back(std::move(slot));
}

QQmlComponent* RecyclingRepeater::inFile(const QString& kind) const {
    // Null while the view is being deleted.
    auto* const engine = qmlEngine(this);
    if (m_files.isEmpty() || kind.isEmpty() || !engine)
        return nullptr;
    return &componentOf(m_files.arg(kind.front().toUpper() + kind.sliced(1)), *engine);
}

QQuickItem* RecyclingRepeater::make(const QString& kind, const QVariantMap& fields) {
    const auto prepare = [this](QQuickItem& made) {
        made.setParent(this);
        made.setParentItem(this);
    };
    if (auto* const component = m_views.value(kind).value<QQmlComponent*>())
        return ItemIncubator::make(*component, fields, prepare);
    auto* const component = inFile(kind);
    if (!component)
        return nullptr;
    auto properties = fields;
    properties.insert(m_given);
    // Shared views may outlive this item, so they belong to the context of the list.
    const auto* const list = dynamic_cast<QQuickItem*>(sharedPool());
    return ItemIncubator::make(*component, properties, prepare, qmlContext(list ? list : this));
}

#include "moc_RecyclingRepeater.cpp"
