#include "runtime/record/Types.hpp"

#include "runtime/record/Record.hpp"
#include "runtime/value/Number.hpp"

namespace rt {

namespace {

template <class T>
T& at(void* field) {
    return *static_cast<T*>(field);
}
template <class T>
const T& at(const void* field) {
    return *static_cast<const T*>(field);
}

constexpr std::string_view HIDDEN = "[secret]";

Value listOf(const FieldType& type, const void* list) {
    auto [first, count, none] = type.items(list);
    if (none) return nullptr;
    std::vector<Value> items(count);
    for (std::size_t i = 0; i < count; ++i) items[i] = type.item->read(first + i * type.itemSize);
    return Value::list(std::move(items));
}

void fillList(const FieldType& type, void* list, const Value& value) {
    if (value.isNone()) return type.clear(list);
    if (!value.isList()) fail(0, "A field for a list cannot hold " + inspect(value));
    std::byte* item = type.refill(list, value.size()).first;
    for (const Value& given : value.items()) {
        type.item->write(item, given);
        item += type.itemSize;
    }
}

void setRecord(const FieldType& type, void* ref, const Value& value) {
    Object* object = value.object().get();
    if ((!object && !value.isNone()) || !type.set(ref, object))
        fail(0, "A field for a " + readableName(type.record->name()) + " cannot hold " + inspect(value));
}

}  // namespace

// ---- FieldType

Value FieldType::read(const void* field) const {
    switch (kind) {
        case Kind::flag: return at<bool>(field);
        case Kind::integer: return at<std::int32_t>(field);
        case Kind::count: return at<std::uint32_t>(field);
        case Kind::real: return at<double>(field);
        case Kind::date: return at<Date>(field);
        case Kind::text: return at<String>(field);
        case Kind::secret: return HIDDEN;
        case Kind::value: return at<Value>(field);
        case Kind::record: return Ref<Object>(get(field));
        case Kind::list: return listOf(*this, field);
    }
    return {};
}

void FieldType::write(void* field, const Value& value) const {
    switch (kind) {
        case Kind::flag: at<bool>(field) = value.truthy(); break;
        case Kind::integer: at<std::int32_t>(field) = value.toInt(); break;
        case Kind::count: at<std::uint32_t>(field) = value.toUint(); break;
        case Kind::real: at<double>(field) = value.toReal(); break;
        case Kind::date: at<Date>(field) = value.toDate(); break;
        case Kind::text: at<String>(field) = value.toText(); break;
        case Kind::secret: at<Secret>(field) = Secret(value.text()); break;
        case Kind::value: at<Value>(field) = value; break;
        case Kind::record: setRecord(*this, field, value); break;
        case Kind::list: fillList(*this, field, value); break;
    }
}

// ---- Type

const Field* Type::find(std::string_view field) const {
    for (const Field& known : fields)
        if (known.name == field) return &known;
    return nullptr;
}

static const Field& existing(const Type& type, std::string_view field) {
    if (const Field* found = type.find(field)) return *found;
    fail(0, type.name + " has no field " + std::string(field));
}

Value Type::get(const Object& object, std::string_view name) const {
    const Field& field = existing(*this, name);
    return field.type->read(field.in(object));
}

void Type::set(Object& object, std::string_view name, const Value& value) const {
    const Field& field = existing(*this, name);
    field.type->write(field.in(object), value);
}

// ---- The tables

Types& types() {
    static Types types;
    return types;
}

Aliases& aliases() {
    static Aliases aliases;
    return aliases;
}

void Types::add(Type type, std::span<const std::type_info* const> bases, std::span<const Field> fields) {
    for (const std::type_info* base : bases) {
        if (*base == typeid(Object)) continue;
        const Type* known = find(*base);
        if (!known) fail(0, type.name + " is described before its base " + readableName(base->name()));
        type.fields = known->fields;
    }
    type.fields.insert(type.fields.end(), fields.begin(), fields.end());

    std::unique_ptr<Type>& entry = _types[*type.info];
    if (!entry) entry = std::make_unique<Type>();
    type.alias = entry->alias;
    *entry = std::move(type);
    _byName[entry->name] = entry.get();
}

const Type* Types::find(std::string_view name) const {
    auto found = _byName.find(name);
    return found == _byName.end() ? nullptr : found->second;
}

const Type* Types::find(const std::type_info& info) const {
    auto found = _types.find(info);
    return found == _types.end() ? nullptr : found->second.get();
}

const Type& Types::of(const Object& object) const {
    if (const Type* type = find(typeid(object))) return *type;
    fail(0, readableName(typeid(object).name()) + " was never described");
}

std::vector<const Type*> Types::all() const {
    std::vector<const Type*> all;
    for (const auto& [name, type] : _byName) all.push_back(type);
    return all;
}

void Aliases::add(const std::type_info& info, std::string_view alias) {
    const Type* type = types().find(info);
    std::string name = readableName(info.name());
    if (!type) fail(0, name + " gets an alias before it is described");
    if (alias.empty()) alias = std::string_view(name).substr(name.rfind(':') + 1);
    const Type*& taken = _types[std::string(alias)];
    if (taken && taken != type) fail(0, "The alias " + std::string(alias) + " belongs to " + taken->name);
    taken = type;
    types()._types[info]->alias = alias;
}

const Type* Aliases::find(std::string_view alias) const {
    auto found = _types.find(alias);
    return found == _types.end() ? nullptr : found->second;
}

// ---- Whole records

namespace {

// Converts the maps in `value` to records if the field holds records.
Value withRecords(const FieldType& type, const Value& value) {
    if (type.kind == FieldType::Kind::list && type.item->kind == FieldType::Kind::record && value.isList()) {
        Value records = Value::list();
        for (const Value& item : value.items()) records.add(withRecords(*type.item, item));
        return records;
    }
    if (type.kind != FieldType::Kind::record || !value.isMap()) return value;
    const Type* record = types().find(*type.record);
    if (!record || !record->make) return value;
    Ref<Object> made = record->make();
    fill(*made, value);
    return made;
}

}  // namespace

void fill(Object& record, const Value& members) {
    const Type& type = types().of(record);
    for (const auto& [key, value] : members.members())
        if (const Field* field = type.find(key))
            field->type->write(field->in(record), withRecords(*field->type, value));
}

static Value withoutRecords(const Value& value) {
    if (value.object()) return membersOf(*value.object());
    if (!value.isList()) return value;
    Value items = Value::list();
    for (const Value& item : value.items()) items.add(withoutRecords(item));
    return items;
}

Value membersOf(const Object& record) {
    Value members = Value::map();
    for (const Field& field : types().of(record).fields)
        if (field.type->kind != FieldType::Kind::secret)
            members.set(field.name, withoutRecords(field.type->read(field.in(record))));
    return members;
}

namespace {

constexpr int DEEPEST = 10;
constexpr std::size_t LONGEST = 10'000;  // a few lists that hold each other many times could fill the memory

class Inspection {
public:
    std::string text;

    void add(const Value& value) {
        switch (value.kind()) {
            case Value::Kind::text: text.append("\"").append(value.text(), 0, LONGEST).append("\""); break;
            case Value::Kind::bytes: text += std::to_string(value.bytes().size()) + " bytes"; break;
            case Value::Kind::object: addRecord(*value.object()); break;
            case Value::Kind::list:
                addAll("[", value.items(), ", ", "]", [this](const Value& item) { add(item); });
                break;
            case Value::Kind::map:
                text += value.className();
                addAll("{", value.members(), ",", " }",
                       [this](const Value::Member& member) { addMember(member.key, member.value); });
                break;
            default: text += value.printed();
        }
    }

private:
    void addRecord(const Object& object) {
        const Type* type = types().find(typeid(object));
        text += type ? type->name + " " : readableName(typeid(object).name());
        if (type)
            addAll("{", type->fields, ",", " }",
                   [&](const Field& field) { addMember(field.name, field.type->read(field.in(object))); });
    }

    void addMember(std::string_view name, const Value& value) {
        text.append(" ").append(name).append(": ");
        add(value);
    }

    template <class Items, class F>
    void addAll(const char* begin, const Items& items, const char* between, const char* end, F addOne) {
        text += begin;
        if (++_depth > DEEPEST)
            text += "...";
        else
            for (bool isFirst = true; const auto& item : items) {
                if (text.size() > LONGEST) break;
                if (!std::exchange(isFirst, false)) text += between;
                addOne(item);
            }
        --_depth;
        text += end;
    }

    int _depth = 0;
};

}  // namespace

std::string inspect(const Value& value) {
    Inspection inspection;
    inspection.add(value);
    if (inspection.text.size() > LONGEST) inspection.text.replace(LONGEST, std::string::npos, "...");
    return std::move(inspection.text);
}

}  // namespace rt
