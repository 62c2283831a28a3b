#include "FocusReturn.h"

#include <QQuickWindow>
#include <vector>

namespace {

/// Those of the popups that are open.
std::vector<FocusReturn*> open;

} // namespace

FocusReturn::~FocusReturn() {
    std::erase(open, this);
}

void FocusReturn::setPopup(QObject* newPopup) {
    popup = newPopup;
    connect(popup, SIGNAL(aboutToShow()), this, SLOT(remember()));
    connect(popup, SIGNAL(aboutToHide()), this, SLOT(restore()));
}

bool FocusReturn::holds(const QQuickItem* item) const {
    const auto* content = popup->property("contentItem").value<QQuickItem*>();
    return item && content && (content == item || content->parentItem()->isAncestorOf(item));
}

void FocusReturn::remember() {
    const auto* parent = popup->property("parent").value<QQuickItem*>();
    const auto* window = parent ? parent->window() : nullptr;
    before =
        window && window->activeFocusItem() != window->contentItem() ? window->activeFocusItem() : nullptr;
    ring = before && before->property("visualFocus").toBool();
    open.push_back(this);
}

void FocusReturn::restore() {
    std::erase(open, this);
    // What was opened from here, as a sheet is from a menu, returns to where this would have returned.
    for (auto* later : open) {
        if (holds(later->before)) {
            later->before = before;
            later->ring = ring;
        }
    }
    if (!before || !before->window())
        return;
    const auto* window = before->window();
    const auto* focused = window->activeFocusItem();
    if (!focused || focused == window->contentItem() || holds(focused))
        before->forceActiveFocus(ring ? Qt::TabFocusReason : Qt::PopupFocusReason);
}

#include "moc_FocusReturn.cpp"
