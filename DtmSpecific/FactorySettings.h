#pragma once

class CVirtualMemory;

// Gives a new data set the settings with which a transmitter leaves the factory, for all that a download writes and
// that has no use when it is zero: a project begins with what a device accepts.
void ApplyFactorySettings(CVirtualMemory& dataSet);
