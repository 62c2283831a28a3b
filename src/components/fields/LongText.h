#pragma once

class QQuickTextDocument;

/// Lets the view of a document paint only the lines in sight once the text is long: the letters of a megabyte
/// take gigabytes. TextEdit does so by itself only for a text that it is given as its property.
void paintInSight(const QQuickTextDocument& document);
