#pragma once

#include "Observed.h"

#include <QQuickTextDocument>

/// Sets the lines of a text that can be edited or selected as far apart as those of a label. What there is
/// more than the letters need stands above each line, the first one too.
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
    QPropertyNotifier documentChange, lineChange;
};
