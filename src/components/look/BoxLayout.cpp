#include "BoxLayout.h"

#include <QScopedValueRollback>

BoxLayout::BoxLayout(QQuickItem* parent)
    : QQuickItem(parent) {}

BoxLayout::~BoxLayout() {
    // Children may change their size while they are being removed, when `arrange` can't be called any more.
    for (auto* child : childItems())
        disconnect(child, nullptr, this, nullptr);
}

void BoxLayout::set(auto& member, auto value) {
    if (member == value)
        return;
    member = value;
    arrange();
    Q_EMIT changed();
}

void BoxLayout::setHorizontal(bool horizontal) {
    set(m_horizontal, horizontal);
}

void BoxLayout::setSpacing(qreal spacing) {
    set(m_spacing, spacing);
}

void BoxLayout::setAlignment(qreal alignment) {
    set(m_alignment, alignment);
}

void BoxLayout::componentComplete() {
    QQuickItem::componentComplete();
    arrange();
}

void BoxLayout::itemChange(ItemChange change, const ItemChangeData& data) {
    if (change == ItemChildAddedChange) {
        connect(data.item, &QQuickItem::widthChanged, this, &BoxLayout::arrange);
        connect(data.item, &QQuickItem::heightChanged, this, &BoxLayout::arrange);
        arrange();
    } else if (change == ItemChildRemovedChange) {
        disconnect(data.item, nullptr, this, nullptr);
        arrange();
    }
    QQuickItem::itemChange(change, data);
}

void BoxLayout::geometryChange(const QRectF& now, const QRectF& before) {
    QQuickItem::geometryChange(now, before);
    if (m_aside && now.size() != before.size())
        arrange();
}

void BoxLayout::arrange() {
    if (!isComponentComplete())
        return;
    // Moving a child may change its size, which calls this function again.
    m_stale = true;
    if (m_changing)
        return;
    const QScopedValueRollback changing(m_changing, true);
    for (int round = 0; m_stale && round < 5; ++round) {
        m_stale = false;
        place();
    }
}

void BoxLayout::place() {
    const auto across = [this](const QQuickItem* item) {
        return m_horizontal ? item->height() : item->width();
    };
    const auto children = members();
    qreal breadth = 0;
    for (const auto* child : children)
        breadth = std::max(breadth, across(child));
    const qreal room = std::max(breadth, across(this));
    qreal length = 0;
    m_aside = false;
    for (auto* child : children) {
        const qreal alignment = !m_horizontal && child->property("rightToLeft").toBool() ? 1 : m_alignment;
        m_aside = m_aside || alignment != 0;
        const qreal extent = m_horizontal ? child->width() : child->height();
        const qreal aside = (room - across(child)) * alignment;
        if (extent > 0 && length > 0)
            length += m_spacing;
        child->setPosition(m_horizontal ? QPointF(length, aside) : QPointF(aside, length));
        length += extent;
    }
    setImplicitSize(m_horizontal ? length : breadth, m_horizontal ? breadth : length);
}

#include "moc_BoxLayout.cpp"
