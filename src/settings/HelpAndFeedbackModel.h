#pragma once

#include "AppFeedback.h"
#include "AppStateViewModel.h"
#include "AsyncAction.h"
#include "ViewModel.h"

/// Sends feedback about the program to the service.
class HelpAndFeedbackModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    /// Set once. The feedback is sent by the account that is signed in at that time.
    OBSERVED(AppStateViewModel*, app)
    /// The feedback is a feature request.
    OBSERVED(bool, feature)
    OBSERVED(QString, text)

    DERIVED(bool, tooLong)
    DERIVED(bool, ready)
    ASYNC_ACTION(sending)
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
