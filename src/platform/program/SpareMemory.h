#pragma once

/// Memory that the program has let go. By itself the allocator keeps much of it for later.
namespace SpareMemory {

/// From now on threads share it, and that of large pictures goes back to the system at once.
void limit();
/// It goes back to the system in a moment, also what lies between things that are still there.
void release();

} // namespace SpareMemory
