#include "ShownRow.h"

#include <QQuickWindow>

ShownRow::~ShownRow() {
    for (auto& part : parts)
        delegates.recycle(std::move(part));
}

std::vector<RowPart> ShownRow::partsOf(TranscriptID::Kind kind, const RowContent& content) {
    switch (kind) {
    case TranscriptID::Kind::older:
        return {RowPart::older};
    case TranscriptID::Kind::typing:
        return {RowPart::typing};
    default:
        std::vector<RowPart> parts;
        if (content.startsUnread)
            parts.push_back(RowPart::unreadMarker);
        if (content.time && content.time->showTime)
            parts.push_back(RowPart::time);
        parts.push_back(content.message ? RowPart::message : RowPart::send);
        return parts;
    }
}

void ShownRow::show(TranscriptID::Kind kind, const RowContent& next, const RowFrame& nextFrame) {
    newHead = next.startsUnread != content.startsUnread || next.time != content.time;
    if (!parts.empty() && next == content && nextFrame == frame)
        return;
    content = next;
    frame = nextFrame;
    std::vector<RowDelegate> shown;
    for (const auto part : partsOf(kind, content)) {
        const auto kept = std::ranges::find(parts, part, &RowDelegate::part);
        if (kept == parts.end()) {
            shown.push_back(delegates.take(part, content, frame));
            continue;
        }
        kept->show(content, frame);
        shown.push_back(std::move(*kept));
        parts.erase(kept);
    }
    std::swap(parts, shown);
    for (auto& part : shown)
        delegates.recycle(std::move(part));
}

int ShownRow::height() const {
    int height = 0;
    for (const auto& part : parts)
        height += part.height();
    return height;
}

bool ShownRow::holdsFocus() const {
    for (const auto& part : parts) {
        const auto* window = part.item ? part.item->window() : nullptr;
        const auto* focused = window ? window->activeFocusItem() : nullptr;
        if (focused && (focused == part.item.get() || part.item->isAncestorOf(focused)))
            return true;
    }
    return false;
}

void ShownRow::place(int y, int space, TranscriptGeometry::Span view) {
    top = y;
    for (const auto& part : parts) {
        part.row->viewTop = view.top - y;
        part.row->viewBottom = view.bottom() - y;
        if (part.item)
            part.item->setPosition(QPointF(frame.x + (content.outgoing ? space : 0), y));
        y += part.height();
    }
}

void ShownRow::setNearView(bool nearView, bool visible) {
    const bool stays = visible || holdsFocus();
    for (const auto& part : parts) {
        part.row->nearView = nearView;
        if (part.item)
            part.item->setVisible(stays);
    }
}

void ShownRow::follow(const ShownRow& other) {
    const auto* above = other.parts.back().item.get();
    for (const auto& part : parts) {
        if (above && part.item)
            part.item->stackAfter(above);
        above = part.item.get();
    }
}
