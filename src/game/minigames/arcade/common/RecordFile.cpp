/*
 * Turns a list of records into bytes and back. The writer begins with a list object whose array
 * only refers to the records by id; the records follow, and the first one also describes the
 * fields for all others. The reader collects objects, texts and array elements while it goes
 * through the bytes, and looks up the references only at the end, since they can come before the
 * records they mean. The functions for files add a path in the data folder to this.
 */
#include "game/minigames/arcade/common/RecordFile.h"

#include <algorithm>
#include <map>
#include <optional>

#include "engine/data/Binary.h"
#include "engine/data/Files.h"

namespace game::arcade {

namespace {

enum class RecordType : unsigned char {
    HEADER = 0,
    CLASS_WITH_ID = 1,
    SYSTEM_CLASS = 4,
    CLASS = 5,
    TEXT = 6,
    ARRAY = 7,
    REFERENCE = 9,
    NOTHING = 10,
    END = 11,
    LIBRARY = 12,
    NOTHINGS = 13,
};
enum class Kind : unsigned char { PRIMITIVE = 0, TEXT = 1, SYSTEM_CLASS = 3, CLASS = 4 };
constexpr unsigned char INT32 = 8;
// Ids in a written file: the records count up from FIRST_RECORD, and the texts follow the last
// record. With three records, these have the ids 4 to 6, and the first text has 7.
constexpr int ROOT = 1, LIBRARY = 2, ARRAY = 3, FIRST_RECORD = 4;

// ---- Writing

struct Writer {
    std::string bytes;

    void Put(RecordType p_type) { bytes.push_back(static_cast<char>(p_type)); }
    void Put(Kind p_kind) { bytes.push_back(static_cast<char>(p_kind)); }
    void PutByte(unsigned char p_byte) { bytes.push_back(static_cast<char>(p_byte)); }
    void Put(int p_number) { AppendNumber(bytes, p_number); }
    void Put(std::string_view p_text) {  // writes the text's length in groups of seven bits before it
        std::size_t length = p_text.size();
        // The top bit tells that another group follows, and the lowest group comes first. A length
        // of 300 is written as 0xAC 0x02: the lower seven bits are 0x2C, and 300 >> 7 is 2.
        for (; length > 0x7F; length >>= 7) PutByte(static_cast<unsigned char>(length | 0x80));
        PutByte(static_cast<unsigned char>(length));
        bytes += p_text;
    }

    void PutList(std::string_view p_className, int p_count) {
        Put(RecordType::HEADER);
        for (const int number : {ROOT, -1, 1, 0}) Put(number);
        Put(RecordType::LIBRARY);
        Put(LIBRARY);
        Put("Game");
        Put(RecordType::SYSTEM_CLASS);
        Put(ROOT);
        Put("List");
        Put(3);
        for (const char* member : {"_items", "_size", "_version"}) Put(member);
        // The order is fixed: all names, then all kinds, then the details that some kinds need,
        // and then the values. The array's details are its class name and library, and those of a
        // number are one byte.
        for (const Kind kind : {Kind::CLASS, Kind::PRIMITIVE, Kind::PRIMITIVE}) Put(kind);
        Put(Text(p_className, "[]"));
        Put(LIBRARY);
        PutByte(INT32);
        PutByte(INT32);
        Put(RecordType::REFERENCE);
        Put(ARRAY);
        // The count is written twice, here as the value of _size and below as the length of the
        // array; both must agree.
        Put(p_count);
        Put(0);
        Put(RecordType::ARRAY);
        Put(ARRAY);
        PutByte(0);  // an array with one dimension
        Put(1);
        Put(p_count);
        Put(Kind::CLASS);
        Put(p_className);
        Put(LIBRARY);
        for (int i = 0; i < p_count; ++i) {
            Put(RecordType::REFERENCE);
            Put(FIRST_RECORD + i);
        }
    }

    // Describes the fields once for the whole list. The later records are written without names,
    // so each must have the same fields, in the same order and of the same types, as the first.
    void PutLayout(std::string_view p_className, const Table& p_record) {
        Put(p_className);
        Put(static_cast<int>(p_record.size()));
        for (const auto& [name, value] : p_record) Put(name);
        for (const auto& [name, value] : p_record) Put(value.Is<std::string>() ? Kind::TEXT : Kind::PRIMITIVE);
        for (const auto& [name, value] : p_record)
            if (!value.Is<std::string>()) PutByte(INT32);
        Put(LIBRARY);
    }

    // A number is written bare, since the layout has already told its type, while a text is a
    // record with its own id. p_nextId runs on from one record to the next, so that no id is used
    // twice.
    void PutFields(const Table& p_record, int& p_nextId) {
        for (const auto& [name, value] : p_record) {
            if (!value.Is<std::string>()) {
                Put(value.As<int>());
                continue;
            }
            Put(RecordType::TEXT);
            Put(p_nextId++);
            Put(value.As<std::string>());
        }
    }
};

// ---- Reading

struct Reader {
    std::string_view bytes;

    struct Layout {
        std::vector<std::string> names;
        std::vector<Kind> kinds;
    };
    // Holds either a value or a reference; a reference of 0 means that the value counts.
    struct Item {
        Value value;
        int reference = 0;  // the id of the text that replaces the value
    };
    std::map<int, Layout> layouts;
    std::map<int, std::vector<std::pair<std::string, Item>>> objects;
    std::map<int, std::string> texts;
    std::vector<Item> list;
    int depth = 0;

    // Every read goes through here, so a file that was cut off ends in a DataError and not in a
    // read past the end.
    std::string_view Take(std::size_t p_count) {
        if (p_count > bytes.size()) throw DataError("the file ends too early");
        const std::string_view taken = bytes.substr(0, p_count);
        bytes.remove_prefix(p_count);
        return taken;
    }
    unsigned char TakeByte() { return static_cast<unsigned char>(Take(1)[0]); }
    int TakeNumber() { return ReadNumber<int>(Take(sizeof(int)).data()); }
    int TakeCount() {  // reads the number of elements, each of which takes at least a byte
        const int count = TakeNumber();
        if (count < 0 || static_cast<std::size_t>(count) > bytes.size()) throw DataError(Text("there cannot be ", count, " of them"));
        return count;
    }
    std::string TakeText() {
        std::size_t length = 0;
        // At most five groups are read, with shifts from 0 to 28. If the fifth still announces
        // another one, the text is refused.
        for (int shift = 0; shift < 35; shift += 7) {
            const unsigned char byte = TakeByte();
            length |= static_cast<std::size_t>(byte & 0x7F) << shift;
            if (byte < 0x80) return std::string(Take(length));
        }
        throw DataError("a text has no length");
    }

    // Reads past the details that PutList and PutLayout write after the kinds. They are not kept,
    // but the next read must begin right behind them.
    void SkipType(Kind p_kind) {
        if (p_kind == Kind::PRIMITIVE && TakeByte() != INT32) throw DataError("only whole numbers and texts are known");
        if (p_kind == Kind::SYSTEM_CLASS || p_kind == Kind::CLASS) TakeText();
        if (p_kind == Kind::CLASS) TakeNumber();
    }

    Item TakeClass(bool p_hasLibrary) {
        const int id = TakeNumber();
        TakeText();
        Layout layout;
        layout.names.resize(static_cast<std::size_t>(TakeCount()));
        for (std::string& name : layout.names) name = TakeText();
        for (std::size_t i = 0; i < layout.names.size(); ++i) layout.kinds.push_back(static_cast<Kind>(TakeByte()));
        for (const Kind kind : layout.kinds) SkipType(kind);
        if (p_hasLibrary) TakeNumber();
        return TakeFields(id, layouts[id] = layout);
    }

    Item TakeFields(int p_id, const Layout& p_layout) {
        // References into a std::map stay valid when elements are added, so nested records can be
        // stored while these fields are being filled.
        auto& fields = objects[p_id];
        for (std::size_t i = 0; i < p_layout.names.size(); ++i)
            fields.emplace_back(p_layout.names[i], p_layout.kinds[i] == Kind::PRIMITIVE ? Item{TakeNumber()} : TakeItem());
        return {.reference = p_id};
    }

    Item TakeArray() {
        const int id = TakeNumber();
        if (TakeByte() != 0 || TakeNumber() != 1) throw DataError("it is no plain list");
        const int count = TakeCount();
        SkipType(static_cast<Kind>(TakeByte()));
        for (int i = 0; i < count; ++i) {
            const auto type = static_cast<RecordType>(TakeByte());
            // One such record stands for several empty elements. For three of them i grows by 2
            // here and by 1 in the loop.
            if (type == RecordType::NOTHINGS) i += TakeByte() - 1;
            else list.push_back(TakeItem(type));
        }
        return {.reference = id};
    }

    Item TakeItem() { return TakeItem(static_cast<RecordType>(TakeByte())); }
    Item TakeItem(RecordType p_type) {
        constexpr int DEEPEST = 8;
        // Limits the recursion, so that a file cannot exhaust the stack. After a throw depth stays
        // raised, which does not matter, as ReadRecords makes a new Reader for each call.
        if (++depth > DEEPEST) throw DataError("the records lie too deep in each other");
        Item item = TakeItemOf(p_type);
        --depth;
        return item;
    }
    Item TakeItemOf(RecordType p_type) {
        switch (p_type) {
            case RecordType::CLASS_WITH_ID: {
                const int id = TakeNumber(), layout = TakeNumber();
                if (!layouts.contains(layout)) throw DataError("a record has no layout");
                return TakeFields(id, Layout(layouts[layout]));
            }
            case RecordType::SYSTEM_CLASS: return TakeClass(false);
            case RecordType::CLASS: return TakeClass(true);
            case RecordType::TEXT: {
                const int id = TakeNumber();
                return {texts[id] = TakeText()};
            }
            case RecordType::ARRAY: return TakeArray();
            case RecordType::REFERENCE: return {.reference = TakeNumber()};
            case RecordType::NOTHING: return {};
            default: throw DataError(Text("records of type ", static_cast<int>(p_type), " are not known"));
        }
    }

    std::vector<Table> Read() {
        if (static_cast<RecordType>(TakeByte()) != RecordType::HEADER) throw DataError("it does not begin with a header");
        // The header's numbers are skipped, since the records are found through the array.
        Take(4 * sizeof(int));
        // Only an END record ends the loop; without it TakeByte throws, so no partial list is
        // returned.
        for (auto type = static_cast<RecordType>(TakeByte()); type != RecordType::END; type = static_cast<RecordType>(TakeByte())) {
            if (type == RecordType::LIBRARY) {
                TakeNumber();
                TakeText();
            } else {
                TakeItem(type);
            }
        }
        std::vector<Table> records;
        // Empty elements have no reference and are left out.
        for (const Item& item : list)
            if (item.reference) records.push_back(Resolve(item.reference));
        return records;
    }

    Table Resolve(int p_id) const {
        const auto found = objects.find(p_id);
        if (found == objects.end()) throw DataError("a record is missing");
        Table record;
        for (const auto& [name, item] : found->second) {
            // A text may be stored once and referred to from other fields, so the reference is
            // looked up among the texts first. Otherwise the item's own value is taken.
            const auto text = texts.find(item.reference);
            record[name] = text != texts.end() ? Value(text->second) : item.value;
        }
        return record;
    }
};

}  // namespace

std::string WriteRecords(std::string_view p_className, const std::vector<Table>& p_records) {
    Writer writer;
    const int count = static_cast<int>(p_records.size());
    writer.PutList(p_className, count);
    int nextId = FIRST_RECORD + count;
    for (int i = 0; i < count; ++i) {
        const Table& record = p_records[static_cast<std::size_t>(i)];
        // Record i gets the id that PutList has already put into the array. An empty list has
        // neither a layout nor records, only the array of length 0.
        writer.Put(i == 0 ? RecordType::CLASS : RecordType::CLASS_WITH_ID);
        writer.Put(FIRST_RECORD + i);
        if (i == 0) writer.PutLayout(p_className, record);
        else writer.Put(FIRST_RECORD);
        writer.PutFields(record, nextId);
    }
    writer.Put(RecordType::END);
    // A plain return would copy the bytes, since they are a member and not a local variable.
    return std::move(writer.bytes);
}

std::vector<Table> ReadRecords(std::string_view p_bytes) { return Reader{p_bytes}.Read(); }

std::string PathOfRecords(const std::string& p_file) {
    // The last dot separates the ending, and both parts go through SafeName on their own. For
    // "scores.dat" these are "scores" and "dat"; without a dot the whole name is one part.
    const std::size_t dot = p_file.rfind('.');
    const std::string ending = dot == std::string::npos ? "" : "." + Files::SafeName(p_file.substr(dot + 1));
    return Text(Files::dataFolder, "/", Files::SafeName(p_file.substr(0, dot)), ending);
}

void SaveRecords(const std::string& p_file, std::string_view p_className, const std::vector<Table>& p_records) {
    Files::Write(PathOfRecords(p_file), WriteRecords(p_className, p_records));
}

// A file with an empty list gives an empty vector, so a caller can tell it from a file that does
// not exist.
std::optional<std::vector<Table>> LoadRecords(const std::string& p_file) {
    if (!Files::Exists(PathOfRecords(p_file))) return std::nullopt;
    return ReadRecords(Files::Read(PathOfRecords(p_file)));
}

}  // namespace game::arcade
