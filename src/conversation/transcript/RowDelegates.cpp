#include "RowDelegates.h"

#include "ItemIncubator.h"

#include <QQmlContext>

void RowDelegate::show(const RowContent& content, const RowFrame& frame) {
    if (item)
        item->setWidth(frame.width);
    row->show(content, frame.paneWidth);
}

RowDelegate RowDelegates::take(RowPart part, const RowContent& content, const RowFrame& frame) {
    auto& kept = unused[part];
    if (kept.empty())
        return make(part, content, frame);
    auto delegate = std::move(kept.back());
    kept.pop_back();
    delegate.show(content, frame);
    if (delegate.item)
        delegate.item->setVisible(true);
    return delegate;
}

void RowDelegates::put(RowDelegate delegate) {
    if (delegate.item)
        delegate.item->setVisible(false);
    unused[delegate.part].push_back(std::move(delegate));
}

RowDelegate RowDelegates::make(RowPart part, const RowContent& content, const RowFrame& frame) {
    RowDelegate delegate{part, std::make_unique<TranscriptRow>(), nullptr};
    delegate.show(content, frame);
    auto* component = components(part);
    auto* context = component ? component->creationContext() : nullptr;
    if (!context || !context->isValid()) // the view is being taken apart
        return delegate;
    delegate.item.reset(ItemIncubator::make(*component, {{"row", QVariant::fromValue(delegate.row.get())}},
                                            [&](QQuickItem& made) {
                                                made.setParentItem(parent);
                                                made.setWidth(frame.width);
                                            }));
    if (!delegate.item)
        return delegate;
    QObject::connect(delegate.item.get(), &QQuickItem::implicitHeightChanged, parent, resized);
    return delegate;
}
