#include "CurrentChats.h"

CurrentChats::CurrentChats() {
    modelChange = model.addNotifier([this] { chats = &model->session().get<ChatStore>(); });
}

#include "moc_CurrentChats.cpp"
