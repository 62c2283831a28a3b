#pragma once

struct ChatMessage;

// What can be done with a message outside of its own bubble. All of it follows from the message alone.

/// Whether it can be selected, asked about, translated, and reminded of.
bool selectable(const ChatMessage& message);
bool canForward(const ChatMessage& message);
/// Whether a copy can be kept on this computer.
bool canSaveLocally(const ChatMessage& message);
/// Whether it can go along with a question to an agent.
bool canAskVyn(const ChatMessage& message);
/// Whether a message still shows what was there when it was selected for a question.
bool matchesAskSelection(const ChatMessage& selected, const ChatMessage& now);
