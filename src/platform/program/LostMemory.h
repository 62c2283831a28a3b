#pragma once

/// From now on memory that another program shares with this one, and then takes away, is empty where it is
/// read or written. Else the system would end this program.
void bearLostMemory();
