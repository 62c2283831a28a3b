#pragma once

#include "Answer.h"
#include "AppStateViewModel.h"
#include "ChatDestination.h"
#include "ViewModel.h"
#include "WindowNavigation.h"

#include <QPointer>

/// Joins the main window with the chats of its account: they are loaded and kept fresh while it is shown.
class MainWindowViewModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // These two are set once.
    OBSERVED(AppStateViewModel*, app)
    OBSERVED(ChatStore*, chats)
    /// The window was not closed. One that waits to be shown at first is not closed either.
    OBSERVED(bool, open)
    /// Set once.
    OBSERVED(WindowNavigation*, navigation)
    /// The open chat, for the desktop's list of windows; empty for none.
    DERIVED(QString, title)

public:
    MainWindowViewModel();
    ~MainWindowViewModel() override;

    /// Loads again what the window shows.
    Q_INVOKABLE void refresh();

protected:
    void begin() override;

private:
    void follow();
    void showAskedChat();
    void beginAskedChat();
    void showDestination();

    QPointer<ChatStore> attached;
    QPropertyNotifier openChange, askedChange, newChatChange, destinationChange;
    KeyedTask<ChatDestination::Place> opening;
    TaskScope scope;
};
