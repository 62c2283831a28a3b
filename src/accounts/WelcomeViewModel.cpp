#include "WelcomeViewModel.h"

WelcomeViewModel::WelcomeViewModel(QObject* parent)
    : QObject(parent) {
    cancellable.setBinding([this] { return model && !model->accounts().empty(); });
    panel.setBinding([this] {
        if (cancellable && !model->signedIn && !adding)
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
