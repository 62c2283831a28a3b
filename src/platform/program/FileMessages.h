#pragma once

#include <cstddef>
#include <initializer_list>
#include <span>

// Unix sockets can pass open files on to other processes.

/// Sends a message together with open files. Returns false if the other side has ended.
bool sendWith(std::initializer_list<int> files, int connection, const void* message, size_t size);
/// Receives a message together with open files. Sets `files` to -1 where none was sent.
bool receiveWith(std::span<int> files, int connection, void* message, size_t size);
