#include "PresentChats.h"

PresentChats::PresentChats() {
    modelChange = model.addNotifier([this] { chats = &model->session().get<ChatStore>(); });
}

#include "moc_PresentChats.cpp"
