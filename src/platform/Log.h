#pragma once

#include <QLoggingCategory>
#include <QString>

/// The log of one component. It never gets a token, a message's text or an address of a person.
class Log {
public:
    explicit Log(const char* component)
        : category(component, QtInfoMsg) {}

    template <class... Arguments>
    void info(const QString& format, const Arguments&... arguments) const {
        qCInfo(category).noquote() << fill(format, arguments...);
    }
    template <class... Arguments>
    void error(const QString& format, const Arguments&... arguments) const {
        qCCritical(category).noquote() << fill(format, arguments...);
    }

private:
    /// %1, %2 and so on stand for the arguments.
    template <class... Arguments>
    static QString fill(QString format, const Arguments&... arguments) {
        ((format = format.arg(arguments)), ...);
        return format;
    }

    QLoggingCategory category;
};
