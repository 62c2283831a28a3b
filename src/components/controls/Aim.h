#pragma once

class QObject;
class QPointF;
class QQuickItem;

/// Whoever presses has aimed at what lay there a moment ago. A press does nothing on a button or a row that
/// has only just slid there, such as the next one of a list that moves. Call it once, before the first view.
/// It ends when what this gives is deleted.
QObject* keepPressesToTheirAim();

/// The same for what comes otherwise than as a press on the item. The point is one of its window.
bool hasJustSlidUnder(const QQuickItem& item, const QPointF& point);
