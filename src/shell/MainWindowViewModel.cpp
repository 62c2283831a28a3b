#include "MainWindowViewModel.h"

#include "ChatEvents.h"

#include <QGuiApplication>

MainWindowViewModel::MainWindowViewModel()
    : open(true) {}

MainWindowViewModel::~MainWindowViewModel() {
    if (attached)
        attached->detachWindow();
}

void MainWindowViewModel::begin() {
    connect(&chats->events, &ChatEvents::received, this, [this](const ChatEvent& event) {
        if (event.type == u"connected")
            refresh();
    });
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, [this](Qt::ApplicationState state) {
        if (state == Qt::ApplicationActive)
            refresh();
    });
    title.setBinding([this] {
        const auto* const chat = chats->showingContacts ? nullptr : chats->active.value();
        return chat ? chat->chat.value().name() : QString();
    });
    open.onChange(this, &MainWindowViewModel::follow);
    follow();
    chats->askedChat.onChange(this, [this] {
        QMetaObject::invokeMethod(this, &MainWindowViewModel::showAskedChat, Qt::QueuedConnection);
    });
    showAskedChat();
    const auto beginLater = [this] {
        QMetaObject::invokeMethod(this, &MainWindowViewModel::beginAskedChat, Qt::QueuedConnection);
    };
    app->newChatRequest.onChange(this, beginLater);
    beginLater();
    chats->session.get<ChatDestination>().place.onChange(this, [this] {
        QMetaObject::invokeMethod(this, &MainWindowViewModel::showDestination, Qt::QueuedConnection);
    });
    showDestination();
}

void MainWindowViewModel::showDestination() {
    auto& destination = chats->session.get<ChatDestination>();
    const auto place = destination.place.value();
    if (!place)
        return opening.stop();
    opening.run(*place, [this, &destination, place = *place]() -> Task<> {
        co_await navigation->openAlert({.account = chats->session.account.id,
                                        .conversation = place.conversation,
                                        .message = place.message,
                                        .joinRequests = place.joinRequests});
        if (destination.place.value() == place)
            destination.place = std::nullopt;
    });
}

void MainWindowViewModel::showAskedChat() {
    const auto asked = chats->askedChat.value();
    chats->askedChat = QString();
    const auto* const active = chats->active.value();
    if (active && active->id() == asked)
        navigation->revealSelection();
}

void MainWindowViewModel::beginAskedChat() {
    const auto asked = app->newChatRequest.value();
    if (asked.isNull() || asked != app->sessionID.value() || !chats->session.token())
        return;
    app->newChatRequest = QUuid();
    navigation->newChat();
}

void MainWindowViewModel::follow() {
    if (open == !attached.isNull())
        return;
    if (open) {
        attached = chats;
        attached->attachWindow();
    } else {
        attached->detachWindow();
        attached = nullptr;
    }
}

void MainWindowViewModel::refresh() {
    if (!attached)
        return;
    // If the contacts hide the chat, it is loaded when it becomes visible again.
    const bool showsChat = !attached->showingContacts;
    scope.start(attached->refresh({.history = showsChat, .recheck = true}));
    if (auto* const chat = showsChat ? attached->active.value() : nullptr)
        scope.start(attached->loadDetails(chat->shared_from_this()));
}

#include "moc_MainWindowViewModel.cpp"
