#pragma once

#include <QString>

/// The program's version, such as "0.1.0", and the number of its build, such as "1".
QString programVersion();
QString buildNumber();
