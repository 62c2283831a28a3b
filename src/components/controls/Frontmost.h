#pragma once

#include <functional>

class QPointF;
class QQuickItem;

/// Of what lies at that point of an item, the item itself included, the first one that is wanted, as a person
/// sees them: from the front to the back, and what lies in something before that. Null where there is none.
QQuickItem* frontmost(QQuickItem& item, const QPointF& point,
                      const std::function<bool(const QQuickItem&)>& isWanted);
