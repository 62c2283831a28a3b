#include "Aim.h"

#include "ButtonWords.h"
#include "Clock.h"

#include <QCoreApplication>
#include <QMouseEvent>
#include <QPointer>
#include <algorithm>
#include <vector>

namespace {

/// From seeing something to having pressed the button.
constexpr auto reaction = 500ms;
/// So long a list may go on scrolling, and a page sliding in, after what the person has done.
constexpr auto settling = 700ms;
/// A hand at rest moves the mouse by less.
constexpr double unrest = 6;

class Aim final : public QObject {
public:
    using QObject::QObject;

private:
    struct Button {
        QPointer<QQuickItem> item;
        ButtonWords words;
        /// When it was no longer where the person has aimed at it.
        std::optional<Clock::time_point> lost;
    };

    bool eventFilter(QObject* receiver, QEvent* event) override {
        switch (event->type()) {
        case QEvent::MouseMove:
            if (receiver->isWindowType())
                move(static_cast<const QMouseEvent&>(*event).globalPosition());
            break;
        case QEvent::HoverEnter:
        case QEvent::HoverLeave:
            std::erase_if(hovered, [&](const auto& item) { return !item || item == receiver; });
            if (event->type() == QEvent::HoverEnter && receiver->inherits("QQuickAbstractButton"))
                hovered.emplace_back(static_cast<QQuickItem*>(receiver));
            break;
        case QEvent::MouseButtonPress:
            // The window hears of it before its items do.
            if (const auto* const item = qobject_cast<const QQuickItem*>(receiver))
                return aims && isAstray(*item);
            [[fallthrough]];
        // Once for each frame.
        case QEvent::UpdateRequest:
            if (aims && Clock::now() - acted > settling)
                look();
            break;
        case QEvent::MouseButtonRelease:
        case QEvent::KeyPress:
        case QEvent::Wheel:
            if (receiver->isWindowType()) {
                acted = Clock::now();
                place = mouse;
                aims = false;
            }
            break;
        default:
            break;
        }
        return false;
    }

    void move(const QPointF& to) {
        mouse = to;
        if ((to - place).manhattanLength() < unrest)
            return;
        place = to;
        aims = true;
        aimed.clear();
        isNew = true;
    }

    void look() {
        if (std::exchange(isNew, false))
            for (const auto& item : hovered)
                if (const Button button{.item = item, .words = item ? ButtonWords::of(*item) : ButtonWords()};
                    isThere(button))
                    aimed.push_back(button);
        for (auto& button : aimed)
            if (!button.lost && !isThere(button))
                button.lost = Clock::now();
    }

    bool isThere(const Button& button) const {
        return button.item && button.item->isVisible() &&
               button.item->contains(button.item->mapFromGlobal(place)) &&
               button.item->property("actsOn").toString() == button.words.actsOn;
    }

    bool isAstray(const QQuickItem& item) const {
        const auto words = ButtonWords::of(item);
        const auto isMeant = [&](const Button& button) {
            const bool isDrawnAnew = (!button.item || !button.item->isVisible()) && button.words == words;
            return button.lost ? isDrawnAnew : button.item == &item;
        };
        return item.inherits("QQuickAbstractButton") && std::ranges::none_of(aimed, isMeant) &&
               std::ranges::any_of(aimed, [](const auto& button) {
                   return button.lost && Clock::now() - *button.lost < reaction;
               });
    }

    QPointF mouse;
    /// Where it came to rest, as far as hands do.
    QPointF place;
    Clock::time_point acted;
    /// The mouse has moved since. Until it does, whatever comes, however late, is what the person wanted.
    bool aims = false;
    /// What it was moved to isn't known yet.
    bool isNew = false;
    /// Buttons under the mouse, as Qt tells them.
    std::vector<QPointer<QQuickItem>> hovered;
    /// Those that it was moved to.
    std::vector<Button> aimed;
};

} // namespace

void keepPressesToTheirAim() {
    QCoreApplication::instance()->installEventFilter(new Aim(QCoreApplication::instance()));
}
