#include "SignInOptionsViewModel.h"

#include "CodeValidator.h"
#include "Desktop.h"
#include "Hosts.h"

SignInOptionsViewModel::SignInOptionsViewModel(QObject* parent)
    : QObject(parent) {
    address.setBinding([this] { return email.value().trimmed(); });
    complete.setBinding(
        [this] { return sent ? code.value().size() == CodeValidator::length : !address.value().isEmpty(); });
    busy.setBinding([this] { return model && model->busy; });

    email.onChange(this, &SignInOptionsViewModel::forgetError);
    code.onChange(this, &SignInOptionsViewModel::forgetError);
    busy.onChange(this, [this] {
        if (!busy && !model->error.value().isEmpty())
            Q_EMIT fieldWanted();
    });
}

void SignInOptionsViewModel::submit() {
    if (!complete || busy)
        return;
    if (sent)
        model->startVerifying(address, code);
    else
        send();
}

void SignInOptionsViewModel::send() {
    asked = true;
    scope.start([this]() -> Task<> {
        if (!co_await model->requestCode(address))
            co_return;
        sent = true;
        Q_EMIT fieldWanted();
        // Do this last: Orca doesn't announce a field whose text has changed just before it gets the focus.
        code = QString();
    });
}

void SignInOptionsViewModel::changeEmail() {
    sent = false;
    forgetError();
    code = QString();
}

void SignInOptionsViewModel::openTerms() const {
    openAddress("https://" + Hosts::current().web + "/terms");
}

void SignInOptionsViewModel::openPrivacy() const {
    openAddress("https://" + Hosts::current().web + "/privacy");
}

void SignInOptionsViewModel::forgetError() const {
    model->error = QString();
}

#include "moc_SignInOptionsViewModel.cpp"
