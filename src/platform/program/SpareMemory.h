#pragma once

/// Returns freed memory to the system. By default, the allocator keeps much of it.
namespace SpareMemory {

/// From now on, threads share freed memory, and that of large pictures is returned immediately.
void limit();
/// Returns the freed memory on another thread, including unused pages between blocks that are in use.
void release();

} // namespace SpareMemory
