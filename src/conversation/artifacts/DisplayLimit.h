#pragma once

#include <QObject>
#include <QQmlParserStatus>
#include <QtQml/qqmlregistration.h>
#include <memory>

/// Limits the number of objects that programs can create on the Wayland display that contains this item. Each
/// object uses memory of this program, even if it is never visible. A program with too many objects is
/// disconnected. Also makes sure that this program can still open files if a program sends many of them.
class DisplayLimit : public QObject, public QQmlParserStatus {
    Q_OBJECT
    QML_ELEMENT
    Q_INTERFACES(QQmlParserStatus)

public:
    DisplayLimit();
    ~DisplayLimit() override;

Q_SIGNALS:
    void exceeded();

private:
    struct Programs;

    void classBegin() override {}
    void componentComplete() override;

    std::unique_ptr<Programs> programs;
};
