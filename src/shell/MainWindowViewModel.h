#pragma once

#include "AppStateViewModel.h"
#include "ChatDestination.h"
#include "SharedPromise.h"
#include "ViewModel.h"
#include "WindowNavigation.h"

#include <QPointer>

/// Connects the main window with the chats of its account, and reloads them while the window is open.
class MainWindowViewModel : public ViewModel {
    Q_OBJECT
    QML_ELEMENT
    // `app` and `chats` are set only once.
    OBSERVED(AppStateViewModel*, app)
    OBSERVED(ChatStore*, chats)
    /// True until the window is closed, even if it hasn't been shown yet.
    OBSERVED(bool, open)
    /// Set only once.
    OBSERVED(WindowNavigation*, navigation)
    /// The name of the open chat for the desktop's list of windows, or empty.
    DERIVED(QString, title)

public:
    MainWindowViewModel();
    ~MainWindowViewModel() override;

    /// Reloads everything that the window shows.
    Q_INVOKABLE void refresh();

protected:
    void begin() override;

private:
    void follow();
    void showAskedChat();
    void beginAskedChat();
    void showDestination();

    QPointer<ChatStore> attached;
    KeyedTask<ChatDestination::Place> opening;
    TaskScope scope;
};
