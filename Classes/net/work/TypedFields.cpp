/*
 * Moves typed fields and reward items into and out of a byte buffer: getData writes, setData
 * reads. The lists run in the order given, so both sides must name their fields alike.
 */
#include "net/work/TypedFields.h"

#include "engine/base/Log.h"

void MData::writeAll(MemWR* out, std::initializer_list<MData*> fields) {
    int number = 1;
    for (MData* field : fields) {
        engine::log("begin mwrite %d", number);
        // A null ends the list; the fields after it are not written.
        if (!field) return;
        field->getData(out);
        engine::log("end mwrite %d", number++);
    }
}

void MData::readAll(MemWR* in, std::initializer_list<MData*> fields) {
    for (MData* field : fields) {
        if (!field) return;
        field->setData(in);
    }
}

MVecData MVecData::convert(const AchievementReward::VecData& item) {
    MVecData converted;
    converted.item_ = item;
    return converted;
}

std::vector<AchievementReward::VecData> MVecData::convert(const std::vector<MVecData>* items) {
    std::vector<AchievementReward::VecData> converted;
    for (const MVecData& item : *items) converted.push_back(item.convert());
    return converted;
}

mvector<MVecData> MVecData::convert(const std::vector<AchievementReward::VecData>* items) {
    mvector<MVecData> converted;
    for (const auto& item : *items) converted.items.push_back(convert(item));
    return converted;
}

void mvector<MVecData>::getData(MemWR* out) {
    // Items go out back to back, without a count.
    for (MVecData& item : items) item.getData(out);
}

void mvector<MVecData>::setData(MemWR* in) {
    std::vector<unsigned char> last(in->getPreReadLength());
    in->readPreReadMem(last.data());
    std::uint32_t count = 0;
    // Lowest byte first, at most four: 02 01 gives 258, and no bytes give 0 and so no items.
    for (std::size_t i = 0; i < std::min<std::size_t>(last.size(), 4); ++i) count |= std::uint32_t{last[i]} << (8 * i);
    // A count larger than the data ends the loop once fewer than 12 bytes are left.
    for (; count > 0 && in->getUnreadLength() >= 12; --count) {
        MVecData item;
        item.setData(in);
        items.push_back(item);
    }
}
