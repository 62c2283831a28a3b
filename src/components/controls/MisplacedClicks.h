#pragma once

class QObject;
class QPointF;
class QQuickItem;

/// Ignores presses on a button or a row that has only just moved under the mouse, for example in a list that
/// changes: the person was aiming at what was there before. If that was a row with `takesMissedClicks`,
/// clicks it instead. Delete the returned object to stop it.
QObject* ignoreMisplacedClicks();

/// Returns whether an item has only just moved under this point of its window. For events that aren't presses
/// on the item, such as drops.
bool hasJustMovedUnder(const QQuickItem& item, const QPointF& point);
