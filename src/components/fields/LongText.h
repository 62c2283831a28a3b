#pragma once

class QQuickTextDocument;

/// Lets the view of a document draw only the visible lines if the text is long, because a megabyte of text
/// would take gigabytes of memory. `TextEdit` only does this itself if its `text` property was set.
void paintInSight(const QQuickTextDocument& document);
