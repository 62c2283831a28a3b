#include "TabOrder.h"

#include "moc_TabOrder.cpp"
