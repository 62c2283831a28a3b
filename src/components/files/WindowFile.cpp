#include "WindowFile.h"

#include "moc_WindowFile.cpp"
