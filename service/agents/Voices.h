#pragma once

#include <QString>

namespace service {

/// How an agent can sound in calls.
struct Voice {
    QString id;
    QString name;
    QString english;
    QString chinese;
    /// As the program that speaks calls it.
    QString timbre;
};

/// The first one when there is none of that id.
const Voice& voiceNamed(const QString& id);

} // namespace service
