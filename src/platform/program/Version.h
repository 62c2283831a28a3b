#pragma once

#include <QString>

/// Which program this is, such as "0.1.0" and "1": the second counts the builds of a version.
QString programVersion();
QString buildNumber();
