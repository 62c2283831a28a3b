#pragma once

#include "AppFeedback.h"
#include "AppStateViewModel.h"
#include "ViewModel.h"

/// What a person tells the service about the program.
class HelpAndFeedbackModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set once. Who is signed in then tells it.
    OBSERVED(AppStateViewModel*, app)
    /// The person asks for something new.
    OBSERVED(bool, feature)
    OBSERVED(QString, text)

    DERIVED(bool, tooLong)
    DERIVED(bool, ready)
    DERIVED(bool, sending)
    DERIVED(bool, sent)
    /// Why it could not be sent; empty for no reason.
    DERIVED(QString, error)

public:
    HelpAndFeedbackModel();

    Q_INVOKABLE void send();
    Q_INVOKABLE void openGuide() const;

protected:
    void begin() override { session = app->session(); }

private:
    Task<> submit(AppFeedback feedback);

    std::optional<MacSession> session;
    TaskScope scope;
};
