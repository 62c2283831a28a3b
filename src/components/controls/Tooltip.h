#pragma once

#include "Task.h"

#include <QPointer>
#include <QQuickItem>

/// A few words about a control: `Tooltip.text` inside it. They appear when the mouse rests on it and when the
/// keyboard reaches it.
class Tooltip : public QObject {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Attached to a control.")
    QML_ATTACHED(Tooltip)
    Q_PROPERTY(QString text MEMBER text NOTIFY textChanged)
    /// It hides nothing above or below the control.
    Q_PROPERTY(bool beside MEMBER beside NOTIFY textChanged)

public:
    static Tooltip* qmlAttachedProperties(QObject* control);
    /// For an item without a pointer of its own, such as a word's.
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
    /// The pointer has moved on the control since it came there.
    bool pointed = false;
    QPointer<QObject> window;
    QPointer<QObject> bubble;
    RunningTask delay;
    TaskScope scope;
};
