#pragma once

#include <QLoggingCategory>
#include <QString>

/// The log of one component, as QT_LOGGING_RULES knows it ("API.info=false"). It never gets a token, a
/// message's text or an address of a person.
class Log {
public:
    explicit Log(const char* component)
        : category(component, QtInfoMsg) {}

    /// %1, %2 and so on stand for the arguments. Costs nothing while it is switched off.
    void info(QAnyStringView format, const auto&... arguments) const {
        qCInfo(category).noquote() << fill(format.toString(), arguments...);
    }
    void error(QAnyStringView format, const auto&... arguments) const {
        qCCritical(category).noquote() << fill(format.toString(), arguments...);
    }

private:
    static QString fill(const QString& format) { return format; }
    static QString fill(const QString& format, const auto&... arguments) {
        // All at once: an argument may hold a %1 itself.
        return format.arg(QStringLiteral("%1").arg(arguments)...);
    }

    QLoggingCategory category;
};
