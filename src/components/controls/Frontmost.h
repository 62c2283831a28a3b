#pragma once

#include <functional>

class QPointF;
class QQuickItem;

/// Returns the topmost item at a point that `isWanted` accepts, or null. Searches the given item and
/// everything inside it, children before their parents.
QQuickItem* frontmost(QQuickItem& item, const QPointF& point,
                      const std::function<bool(const QQuickItem&)>& isWanted);
