#pragma once

#include <QObject>
#include <QQmlParserStatus>
#include <qqmlregistration.h>

class QKeyEvent;

/// How the button that it is put into goes with the keyboard: Return presses it as Space does, and its focus
/// ring comes back with it when it was disabled for a moment.
class ButtonKeys : public QObject, public QQmlParserStatus {
    Q_OBJECT
    Q_INTERFACES(QQmlParserStatus)
    QML_ELEMENT

public:
    using QObject::QObject;

    bool eventFilter(QObject* button, QEvent* event) override;

protected:
    void classBegin() override {}
    void componentComplete() override { parent()->installEventFilter(this); }

private:
    static bool press(QObject* button, QKeyEvent& key);
    bool comeBack(QObject* button, Qt::FocusReason reason);

    /// The ring stood around the button as it was disabled.
    bool hadRing = false;
};
