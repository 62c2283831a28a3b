#include "WelcomeViewModel.h"

WelcomeViewModel::WelcomeViewModel(QObject* parent)
    : QObject(parent) {
    cancellable.setBinding([this] { return model && !model->accounts().empty(); });
    // In two parts, because Qt 6.4 can crash when a binding reads more than four values.
    choosing.setBinding([this] { return cancellable && !model->signedIn && !adding; });
    panel.setBinding([this] {
        if (choosing)
            return Accounts;
        if (model && model->browserWaiting)
            return Browser;
        return alternatives ? Options : Code;
    });
}

void WelcomeViewModel::addAccount() {
    model->error = QString();
    adding = true;
}

void WelcomeViewModel::showOptions() {
    model->error = QString();
    alternatives = true;
}

void WelcomeViewModel::showCode() {
    model->error = QString();
    alternatives = false;
}

void WelcomeViewModel::cancel() {
    model->error = QString();
    if (model->signedIn)
        Q_EMIT dismissed();
    else
        adding = false;
}

#include "moc_WelcomeViewModel.cpp"
