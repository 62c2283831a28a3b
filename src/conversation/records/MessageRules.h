#pragma once

struct ChatMessage;

// Decides which actions a message allows, by its content alone.

/// Whether the message can be selected. Translations and reminders require that, too.
bool selectable(const ChatMessage& message);
bool canForward(const ChatMessage& message);
/// Whether the message can be saved on this computer.
bool canSaveLocally(const ChatMessage& message);
/// Whether the message can be attached to a question to an agent.
bool canAskVyn(const ChatMessage& message);
/// Whether the message still has the content that it had when it was selected for a question.
bool matchesAskSelection(const ChatMessage& selected, const ChatMessage& now);
