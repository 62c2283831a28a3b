#include "VideoSource.h"

#include "moc_VideoSource.cpp"
