#pragma once

/// Handles SIGBUS, which would otherwise end the program when another program truncates the memory that they
/// share. The whole mapping is replaced by empty memory.
void surviveTruncatedBuffers();
