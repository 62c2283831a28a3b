#pragma once

#include <QLoggingCategory>
#include <QString>

/// The log of one component. QT_LOGGING_RULES refers to it by name, as in "API.info=false". Never log tokens,
/// the text of messages or people's addresses.
class Log {
public:
    explicit Log(const char* component)
        : category(component, QtInfoMsg) {}

    /// Replaces %1, %2 and so on by the arguments, unless this level is disabled.
    void info(QAnyStringView format, const auto&... arguments) const {
        qCInfo(category).noquote() << fill(format.toString(), arguments...);
    }
    void error(QAnyStringView format, const auto&... arguments) const {
        qCCritical(category).noquote() << fill(format.toString(), arguments...);
    }

private:
    static QString fill(const QString& format) { return format; }
    static QString fill(const QString& format, const auto&... arguments) {
        // All at once, because an argument may itself contain %1.
        return format.arg(QStringLiteral("%1").arg(arguments)...);
    }

    QLoggingCategory category;
};
