#include "CurrentChats.h"

CurrentChats::CurrentChats() {
    model.onChange(this, [this] { chats = &model->session().get<ChatStore>(); });
}

#include "moc_CurrentChats.cpp"
