#include "Conversation.h"

#include "moc_Conversation.cpp"
