#include "Window/QuorvexApplication.h"

START_JUCE_APPLICATION (QuorvexApplication)
