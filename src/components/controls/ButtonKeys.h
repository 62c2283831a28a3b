#pragma once

#include <QObject>
#include <QQmlParserStatus>
#include <qqmlregistration.h>

/// Makes Return press the parent button, as Space does. Also ends the button's hover state when it is
/// disabled: Qt keeps it until the mouse moves.
class ButtonKeys : public QObject, public QQmlParserStatus {
    Q_OBJECT
    Q_INTERFACES(QQmlParserStatus)
    QML_ELEMENT

public:
    using QObject::QObject;

    bool eventFilter(QObject* button, QEvent* event) override;

protected:
    void classBegin() override {}
    void componentComplete() override;
};
