#pragma once

#include <QCollator>

/// Sorts names without regard to case, and "Anna 2" before "Anna 10".
QCollator nameOrder();
