#pragma once

#include "Observed.h"

#include <QQmlParserStatus>

/// What a view shows and does beyond layout. The view gives the inputs as it makes the model.
class ViewModel : public QObject, public QQmlParserStatus {
    Q_OBJECT
    Q_INTERFACES(QQmlParserStatus)

public:
    void classBegin() final {}
    void componentComplete() final { begin(); }

protected:
    /// All inputs are there: bindings that read them are set here, and loading begins.
    virtual void begin() {}
};
