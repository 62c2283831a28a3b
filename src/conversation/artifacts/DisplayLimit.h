#pragma once

#include <QObject>
#include <QQmlParserStatus>
#include <QtQml/qqmlregistration.h>
#include <memory>

/// Stands in a display, and sees to what is drawn there by others: each of their objects takes room in this
/// program, also those that nobody ever sees. Whoever has too many loses the display.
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
