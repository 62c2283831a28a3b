#pragma once

#include "Observed.h"

#include <QQuickTextDocument>

/// Gives an editable or selectable text the same line height as a label. The extra space is above each line,
/// even above the first one.
class LineSpacing : public QObject {
    Q_OBJECT
    QML_ELEMENT
    OBSERVED(QQuickTextDocument*, document)
    OBSERVED(int, line)

public:
    LineSpacing();

private:
    void follow();
    void space() const;

    QMetaObject::Connection edits;
};
