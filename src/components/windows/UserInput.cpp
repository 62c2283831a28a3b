#include "UserInput.h"

#include "SharedPromise.h"

#include <QGuiApplication>
#include <QInputMethodEvent>
#include <QMouseEvent>
#include <QQmlEngine>
#include <private/qinputmethod_p.h>
#include <qpa/qplatforminputcontext.h>

namespace {

bool isModifier(int key) {
    switch (key) {
    case Qt::Key_Shift:
    case Qt::Key_Control:
    case Qt::Key_Alt:
    case Qt::Key_AltGr:
    case Qt::Key_Meta:
    case Qt::Key_Super_L:
    case Qt::Key_Super_R:
    case Qt::Key_CapsLock:
        return true;
    default:
        return false;
    }
}

bool isLetter(const QKeyEvent& key) {
    const auto text = key.text();
    return !text.isEmpty() && text.front().isPrint() && !text.front().isSpace() &&
           !(key.modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier));
}

} // namespace

UserInput::UserInput(QObject* parent)
    : QObject(parent) {
    pause.setSingleShot(true);
    pause.setInterval(1000);
    connect(&pause, &QTimer::timeout, this, [this] { writing = false; });
    aiming.setSingleShot(true);
    // People often rest the mouse for up to a second while they look for the row that they want to click.
    aiming.setInterval(1500);
    connect(&aiming, &QTimer::timeout, this, [this] { pointing = false; });
    ignoring.setSingleShot(true);
    ignoring.setInterval(2000);
    parent->installEventFilter(this);
}

UserInput& UserInput::shared() {
    static auto* const input = new UserInput(QCoreApplication::instance());
    return *input;
}

UserInput* UserInput::create(QQmlEngine*, QJSEngine*) {
    QJSEngine::setObjectOwnership(&shared(), QJSEngine::CppOwnership);
    return &shared();
}

Task<> UserInput::waitForPause() {
    const SharedPromise<std::monostate> rested;
    const auto change = writing.addNotifier([&] {
        if (!writing)
            rested.resolve({});
    });
    if (writing)
        co_await rested;
}

bool UserInput::compose() const {
    auto* const inputMethod =
        QInputMethodPrivate::get(QGuiApplication::inputMethod())->platformInputContext();
    return inputMethod && pressed && inputMethod->filterEvent(pressed.get());
}

void UserInput::ignoreKeyPresses() {
    ignoring.start();
}

bool UserInput::isIgnored() {
    if (!ignoring.isActive())
        return false;
    ignoring.start();
    return true;
}

bool UserInput::eventFilter(QObject* receiver, QEvent* event) {
    // Only the text field gets the events of an input method, and not its window.
    if (event->type() == QEvent::InputMethod) {
        const auto& letters = static_cast<const QInputMethodEvent&>(*event);
        if (letters.preeditString().isEmpty() && letters.commitString().isEmpty())
            return false;
        ++presses;
        write();
        return isIgnored();
    }
    // The focused item gets this event before any other event of the key.
    if (event->type() == QEvent::ShortcutOverride && !isModifier(static_cast<const QKeyEvent&>(*event).key()))
        keyed = true;
    // The person has opened something else, such as a search, and types there.
    if (event->type() == QEvent::Shortcut)
        ignoring.stop();
    // Items get the same event after their window.
    if (!receiver->isWindowType())
        return false;
    switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseButtonDblClick:
    case QEvent::TouchBegin:
        ignoring.stop();
        keyed = false;
        point();
        recordPress({.place = static_cast<const QPointerEvent&>(*event).points().front().globalPosition()});
        break;
    case QEvent::MouseMove:
    case QEvent::MouseButtonRelease:
    case QEvent::Wheel:
        point();
        break;
    case QEvent::KeyPress:
        if (const auto& key = static_cast<const QKeyEvent&>(*event); !isModifier(key.key())) {
            aiming.stop();
            pointing = false;
            usesMouse = false;
            recordPress({.key = key.key(), .text = key.text()});
            pressed.reset(key.clone());
            if (isLetter(key))
                write();
            if (key.key() == Qt::Key_Tab || key.key() == Qt::Key_Backtab)
                ignoring.stop();
            return isIgnored();
        }
        break;
    default:
        break;
    }
    return false;
}

void UserInput::recordPress(const Press& press) {
    constexpr double near = 10;
    if (press.key != last.key || press.text != last.text ||
        (press.place - last.place).manhattanLength() > near)
        ++presses;
    last = press;
}

void UserInput::write() {
    writing = true;
    pause.start();
}

void UserInput::point() {
    pointing = true;
    usesMouse = true;
    aiming.start();
}

#include "moc_UserInput.cpp"
