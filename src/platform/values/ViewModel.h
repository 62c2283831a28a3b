#pragma once

#include "Observed.h"

#include <QQmlParserStatus>

/// The base class for the state and the actions of a view. The view creates it, and sets its inputs as
/// properties.
class ViewModel : public QObject, public QQmlParserStatus {
    Q_OBJECT
    Q_INTERFACES(QQmlParserStatus)

public:
    void classBegin() final {}
    void componentComplete() final { begin(); }

protected:
    /// Called when all inputs are set. Create bindings that read the inputs here, and start loading.
    virtual void begin() {}
};
