#pragma once

#include "Task.h"

#include <QPointer>
#include <QQuickItem>

/// Shows a short text about a control: set `Tooltip.text` inside it. The tooltip appears when the mouse rests
/// on the control, or when Tab moves the focus to it.
class Tooltip : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Attached to a control.")
    QML_ATTACHED(Tooltip)
    Q_PROPERTY(QString text MEMBER text NOTIFY textChanged)
    /// Shows the tooltip beside the control, so that it covers nothing above or below.
    Q_PROPERTY(bool beside MEMBER beside NOTIFY textChanged)

public:
    static Tooltip* qmlAttachedProperties(QObject* control);
    /// For items that don't get mouse events of their own, such as a word in a text.
    Q_INVOKABLE void showSoon();
    Q_INVOKABLE void hide();

Q_SIGNALS:
    void textChanged();

private:
    explicit Tooltip(QQuickItem* control);
    ~Tooltip() override;
    bool eventFilter(QObject* receiver, QEvent* event) override;
    void show();

    QQuickItem* control;
    QString text;
    bool beside = false;
    /// The mouse has moved since it entered the control.
    bool pointed = false;
    QPointer<QObject> window;
    QPointer<QObject> bubble;
    RunningTask delay;
    TaskScope scope;
};
