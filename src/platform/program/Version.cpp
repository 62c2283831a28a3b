#include "Version.h"

QString programVersion() {
    return QStringLiteral(VYN_VERSION);
}

QString buildNumber() {
    return QStringLiteral(VYN_BUILD);
}
