#pragma once

#include "AppFeedback.h"
#include "AppStateViewModel.h"
#include "Attempt.h"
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
    ATTEMPT(sending)
    DERIVED(bool, sent)

public:
    HelpAndFeedbackModel();

    Q_INVOKABLE void send();
    Q_INVOKABLE void openGuide() const;

protected:
    void begin() override { session = app->session(); }

private:
    Task<> submit();

    std::optional<Session> session;
    TaskScope scope;
};
