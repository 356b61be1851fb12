#include "data/DataService.h"

namespace {
std::unique_ptr<DataService> instance;
}

DataService* DataService::getInstance() {
    if (!instance) instance = std::make_unique<DataService>();
    return instance.get();
}

void DataService::reset() { instance.reset(); }
