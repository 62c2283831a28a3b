#include "FocusReturn.h"

#include <QQuickWindow>
#include <algorithm>

namespace {

/// The objects of all open popups.
std::vector<FocusReturn*> openReturns;

/// Returns false for a focus scope in which nothing would get the keys, such as that of a closed pane.
bool leadsToNextItem(const QQuickItem& item) {
    const auto* end = &item;
    while (end->isFocusScope() && end->scopedFocusItem())
        end = end->scopedFocusItem();
    return !end->isFocusScope() || end->activeFocusOnTab();
}

} // namespace

FocusReturn::~FocusReturn() {
    std::erase(openReturns, this);
}

void FocusReturn::setPopup(QObject* newPopup) {
    popup = newPopup;
    connect(popup, SIGNAL(aboutToShow()), this, SLOT(remember()));
    connect(popup, SIGNAL(aboutToHide()), this, SLOT(restore()));
}

bool FocusReturn::isInPopup(const QQuickItem* item) const {
    const auto* content = popup->property("contentItem").value<QQuickItem*>();
    return item && content && (content == item || content->parentItem()->isAncestorOf(item));
}

void FocusReturn::remember() {
    const auto* parent = popup->property("parent").value<QQuickItem*>();
    const auto* window = parent ? parent->window() : nullptr;
    auto* const focused = window ? window->activeFocusItem() : nullptr;
    ring = focused && focused->property("visualFocus").toBool();
    before.clear();
    for (auto* item = focused; item && item != window->contentItem(); item = item->parentItem()) {
        if (item == focused || item->isFocusScope())
            before.emplace_back(item);
    }
    openReturns.push_back(this);
}

void FocusReturn::restore() {
    std::erase(openReturns, this);
    // If a popup was opened from this one, such as a sheet from a menu, it returns the focus to the same item
    // as this one.
    for (auto* later : openReturns) {
        if (!later->before.empty() && isInPopup(later->before.front())) {
            later->before = before;
            later->ring = ring;
        }
    }
    const auto isThere = [](const auto& item) { return item && item->window() != nullptr; };
    auto left = std::ranges::find_if(before, isThere);
    if (left == before.end())
        return;
    if (left != before.begin()) {
        const auto isUseful = [&](const auto& item) { return isThere(item) && leadsToNextItem(*item); };
        if (const auto useful = std::ranges::find_if(before, isUseful); useful != before.end())
            left = useful;
    }
    const auto* window = (*left)->window();
    const auto* focused = window->activeFocusItem();
    if (!focused || focused == window->contentItem() || isInPopup(focused))
        (*left)->forceActiveFocus(ring ? Qt::TabFocusReason : Qt::PopupFocusReason);
}

#include "moc_FocusReturn.cpp"
