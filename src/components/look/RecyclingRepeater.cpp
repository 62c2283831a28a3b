#include "RecyclingRepeater.h"

#include "ItemIncubator.h"
#include "ScrollAnchor.h"
#include "VisiblePart.h"

#include <QElapsedTimer>
#include <QQmlEngine>
#include <QQuickWindow>
#include <QScopedValueRollback>
#include <algorithm>

namespace {

/// Pending items are created this many pixels before they become visible, one in each frame.
constexpr qreal reach = 1000;
/// How long a frame may be delayed by creating visible items.
constexpr std::chrono::milliseconds maxDelay(10);
/// So many items with an estimated height can get new values at once.
constexpr int maxChanges = 3;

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

RecyclingRepeater::~RecyclingRepeater() {
    disconnect(m_frames);
}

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
    followFrames(window());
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
        if (before[index].kind.isEmpty() || before[index].kind != kindAt(index))
            recycle(std::exchange(before[index], {}));
    std::vector<Slot> shown;
    bool inOrder = true;
    int changedCount = 0;
    for (size_t index = 0; index < size_t(m_entries.size()); ++index) {
        auto fields = m_entries[qsizetype(index)].toMap();
        const auto kind = fields.take(QStringLiteral("kind")).toString();
        const auto estimatedHeight = fields.take(QStringLiteral("estimatedHeight"));
        // If many items change, the list now shows another content, which has to wait, too.
        if (estimatedHeight.isValid() && index < before.size() && before[index].kind == kind &&
            before[index].fields != fields && ++changedCount > maxChanges)
            recycle(std::exchange(before[index], {}));
        if (index < before.size() && before[index].kind == kind) {
            auto& slot = shown.emplace_back(std::exchange(before[index], {}));
            if (slot.item)
                write(*slot.item, slot.fields, fields);
            slot.fields = fields;
            continue;
        }
        if (estimatedHeight.isValid()) {
            auto* const placeholder = new QQuickItem(this);
            placeholder->setHeight(estimatedHeight.toReal());
            shown.push_back({{}, {}, placeholder});
        } else {
            shown.push_back(take(kind, fields));
        }
        inOrder = inOrder && index >= before.size();
    }
    m_shown = std::move(shown);
    // The tab order follows the order of the children.
    const auto items = members();
    for (qsizetype index = 1; !inOrder && index < items.size(); ++index)
        items[index]->stackAfter(items[index - 1]);
}

QRectF RecyclingRepeater::visibleArea() const {
    return visiblePart(*this, {std::max(width(), implicitWidth()), implicitHeight()});
}

std::optional<size_t> RecyclingRepeater::nextPending(const QRectF& seen, qreal distance) const {
    for (size_t index = 0; index < m_shown.size(); ++index) {
        const auto& [kind, fields, item] = m_shown[index];
        if (item && kind.isEmpty() && item->y() < seen.bottom() + distance &&
            item->y() + item->height() > seen.top() - distance)
            return index;
    }
    return std::nullopt;
}

void RecyclingRepeater::createPending(size_t index) {
    const QScopedValueRollback changing(m_changing, true);
    auto fields = m_entries[qsizetype(index)].toMap();
    const auto kind = fields.take(QStringLiteral("kind")).toString();
    fields.remove(QStringLiteral("estimatedHeight"));
    const std::unique_ptr<QQuickItem> placeholder(m_shown[index].item);
    m_shown[index] = take(kind, fields);
    if (auto* const item = m_shown[index].item.get())
        item->stackBefore(placeholder.get());
}

void RecyclingRepeater::updatePolish() {
    const auto seen = visibleArea();
    if (seen.isEmpty())
        return;
    auto next = m_spent < maxDelay ? nextPending(seen, 0) : std::nullopt;
    if (!next && m_spent == m_spent.zero())
        next = nextPending(seen, reach);
    if (!next)
        return;
    QElapsedTimer timer;
    timer.start();
    const bool isAbove = m_shown[*next].item->y() < seen.top();
    const auto before = implicitHeight();
    createPending(*next);
    arrange();
    followFrames(window());
    m_spent += std::chrono::nanoseconds(timer.nsecsElapsed());
    const int grown = isAbove ? int(implicitHeight() - before) : 0;
    for (auto* around = parentItem(); around && grown != 0; around = around->parentItem())
        if (auto* const list = dynamic_cast<ScrollAnchor*>(around))
            return list->keepAnchored(grown);
}

/// While some entries wait for their items, checks after each frame whether they have come into view.
void RecyclingRepeater::followFrames(QQuickWindow* window) {
    disconnect(m_frames);
    const bool isPending =
        std::ranges::any_of(m_shown, [](const Slot& slot) { return slot.item && slot.kind.isEmpty(); });
    if (!window || !isPending)
        return;
    polish();
    m_frames = connect(window, &QQuickWindow::frameSwapped, this, [this] {
        m_spent = {};
        if (const auto seen = visibleArea(); !seen.isEmpty() && nextPending(seen, reach))
            polish();
    });
}

void RecyclingRepeater::itemChange(ItemChange change, const ItemChangeData& data) {
    if (change == ItemSceneChange)
        followFrames(data.window);
    if (change == ItemVisibleHasChanged && m_frames)
        polish();
    BoxLayout::itemChange(change, data);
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
    if (slot.kind.isEmpty()) {
        delete slot.item;
        return;
    }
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
