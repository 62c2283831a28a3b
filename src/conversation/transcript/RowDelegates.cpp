#include "RowDelegates.h"

#include "ItemIncubator.h"

#include <QQmlContext>
#include <algorithm>

void RowDelegate::show(const RowContent& content, const RowFrame& frame) {
    if (item)
        item->setWidth(frame.width);
    row->show(content, frame.paneWidth);
}

RowDelegate RowDelegates::take(RowPart part, const RowContent& content, const RowFrame& frame) {
    auto& kept = unused[part];
    if (kept.empty())
        return make(part, content, frame);
    auto found = part == RowPart::time ? readyTime(content) : kept.end();
    if (found == kept.end())
        --found;
    auto delegate = std::move(*found);
    kept.erase(found);
    delegate.show(content, frame);
    if (delegate.item)
        delegate.item->setVisible(true);
    return delegate;
}

void RowDelegates::recycle(RowDelegate delegate) {
    if (delegate.item)
        delegate.item->setVisible(false);
    unused[delegate.part].push_back(std::move(delegate));
}

bool RowDelegates::prepareTime(const RowContent& content, const RowFrame& frame) {
    if (!content.time || !content.time->showTime || readyTime(content) != unused[RowPart::time].end())
        return false;
    recycle(take(RowPart::time, content, frame));
    return true;
}

std::vector<RowDelegate>::iterator RowDelegates::readyTime(const RowContent& content) {
    return std::ranges::find_if(unused[RowPart::time], [&content](const RowDelegate& delegate) {
        return content.message && delegate.row->messageId.value() == (*content.message)->messageId;
    });
}

RowDelegate RowDelegates::make(RowPart part, const RowContent& content, const RowFrame& frame) {
    RowDelegate delegate{part, std::make_unique<TranscriptRow>(), nullptr};
    delegate.show(content, frame);
    auto* component = components(part);
    auto* context = component ? component->creationContext() : nullptr;
    if (!context || !context->isValid()) // the view is being destroyed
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
