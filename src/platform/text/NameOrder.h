#pragma once

#include <QCollator>

/// Sorts names as a person would: without case, and "Anna 2" before "Anna 10".
QCollator nameOrder();
