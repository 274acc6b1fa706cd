// The protoc plug-in that turns the contract into plain structs and their codecs.
//
// Of SUBJECT.proto it makes SUBJECT.h and SUBJECT.cpp; of all files of a family, whose name it is told, FAMILY.types:
// each type as RECORD(type) or ENUMERATION(type, "name"), in the order of their keys (MySerializer.h). Of several files
// it also makes FAMILY.h, which includes them all, and FAMILY.calls: what the functions do that AClientApis has of
// them.
#include <google/protobuf/compiler/code_generator.h>
#include <google/protobuf/compiler/plugin.h>
#include <google/protobuf/io/printer.h>
#include <google/protobuf/io/zero_copy_stream.h>

#include <cctype>
#include <functional>
#include <map>
#include <set>

#include "options.pb.h"

using namespace google::protobuf;
using Type = FieldDescriptor::Type;

namespace {

std::string CppName(std::string name) {
    for (std::size_t dot; (dot = name.find('.')) != name.npos;) name.replace(dot, 1, "::");
    return name;
}

/// "friends" of friends.proto.
std::string StemOf(const FileDescriptor& file) { return file.name().substr(0, file.name().find('.')); }

void Print(compiler::GeneratorContext& context, const std::string& name,
           const std::function<void(io::Printer&)>& write) {
    const std::unique_ptr<io::ZeroCopyOutputStream> stream(context.Open(name));
    io::Printer printer(stream.get(), '$');
    write(printer);
}

/// A name that C++ has taken gets a line at its end.
std::string Member(const FieldDescriptor& field) { return field.name() + (field.name() == "friend" ? "_" : ""); }

bool IsRequiredString(const FieldDescriptor& field) { return field.type() == Type::TYPE_STRING && field.is_required(); }

std::string ValueType(const FieldDescriptor& field) {
    switch (field.type()) {
        case Type::TYPE_INT32: return "std::int32_t";
        case Type::TYPE_INT64:
        case Type::TYPE_SINT64: return "std::int64_t";
        case Type::TYPE_BOOL: return "bool";
        case Type::TYPE_FLOAT: return "float";
        case Type::TYPE_STRING: return IsRequiredString(field) ? "protocol::RequiredString" : "std::string";
        case Type::TYPE_BYTES: return field.is_repeated() ? "std::string" : "protocol::RequiredString";
        case Type::TYPE_ENUM: return CppName(field.enum_type()->full_name());
        case Type::TYPE_MESSAGE: return CppName(field.message_type()->full_name());
        default: throw std::runtime_error(field.full_name() + " has a type that the contract doesn't use");
    }
}

/// What the field holds from the start, and what an optional one isn't written at.
std::string Default(const FieldDescriptor& field) {
    switch (field.type()) {
        case Type::TYPE_INT32: return std::to_string(field.default_value_int32());
        case Type::TYPE_BOOL: return "false";
        case Type::TYPE_ENUM:
            // A required one starts at 0, declared or not: it must be set before it can be sent.
            return field.is_required() ? ValueType(field) + "{}"
                                       : ValueType(field) + "::" + field.enum_type()->value(0)->name();
        default: return "0";
    }
}

/// No two files have a service of one name, so that the subject stands behind it.
std::string ServiceOf(const MethodDescriptor& call) {
    const std::string& name = call.service()->name();
    return name.substr(0, name.find('_'));
}

/// Of the function by which the client asks.
std::string Signature(const MethodDescriptor& call) {
    std::string takes;
    for (int i = 0; i < call.input_type()->field_count(); ++i) {
        const FieldDescriptor& field = *call.input_type()->field(i);
        std::string type = field.type() == Type::TYPE_STRING ? "std::string" : ValueType(field);
        if (field.is_repeated()) type = "std::vector<" + type + ">";
        if (type.starts_with("std::string") || type.starts_with("std::vector")) type = "const " + type + "&";
        takes += (i ? ", " : "") + type + " " + Member(field);
    }
    const MethodOptions& options = call.options();
    return "bool " + (options.HasExtension(as) ? options.GetExtension(as) : call.name()) + "(" + takes + ")";
}

/// What that function does.
std::string Sending(const MethodDescriptor& call) {
    std::string conditions, values;
    for (int i = 0; i < call.input_type()->field_count(); ++i) {
        const FieldDescriptor& field = *call.input_type()->field(i);
        if (field.options().GetExtension(positive)) conditions += Member(field) + " >= 1 && ";
        values += (i ? ", " : "") + Member(field);
    }
    return conditions + Way_Name(call.options().GetExtension(by)) + "(::" + call.input_type()->name() + "{" + values +
           "})";
}

class File {
public:
    explicit File(const FileDescriptor& file) : file(file) {
        for (int i = 0; i < file.service_count(); ++i) {
            for (int j = 0; j < file.service(i)->method_count(); ++j) {
                calls[file.service(i)->method(j)->input_type()] = file.service(i)->method(j);
            }
        }
        for (int i = 0; i < file.message_type_count(); ++i) AddInOrder(*file.message_type(i));
    }

    void Write(compiler::GeneratorContext& context) const {
        Print(context, StemOf(file) + ".h", [&](io::Printer& to) {
            to.Print("// Made from $file$.\n#pragma once\n\n#include \"protocol/Codec.h\"\n", "file", file.name());
            for (int i = 0; i < file.dependency_count(); ++i) {
                if (file.dependency(i)->name() == "options.proto") continue;
                to.Print("#include \"protocol/$stem$.h\"\n", "stem", StemOf(*file.dependency(i)));
            }
            to.Print("\nstruct NoReply;\n");
            for (const Descriptor* record : ordered) to.Print("struct $name$;\n", "name", record->name());
            for (int i = 0; i < file.enum_type_count(); ++i) Declare(to, *file.enum_type(i));
            for (const Descriptor* record : ordered) Declare(to, *record);
            to.Print("\n");
            ForEachEnumeration([&](const EnumDescriptor& enumeration) { Define(to, enumeration); });
            ForEachRecord([&](const Descriptor& record) {
                to.Print(
                    "void WriteFields(protocol::Encoder& to, const $type$& record);\n"
                    "void ReadFields(protocol::Decoder& from, $type$& record);\n"
                    "void PrintFields(protocol::Printer& to, const $type$& record);\n",
                    "type", CppName(record.full_name()));
            });
            to.Print("\nnamespace AClientApis {\n");
            ForEachFunction([&](const MethodDescriptor& call) { to.PrintRaw(Signature(call) + ";\n"); });
            to.Print("}\n");
        });
        Print(context, StemOf(file) + ".cpp", [&](io::Printer& to) {
            to.Print("#include \"protocol/$stem$.h\"\n", "stem", StemOf(file));
            ForEachRecord([&](const Descriptor& record) { Define(to, record); });
        });
    }

    /// By their names in small letters.
    void AddTypes(std::map<std::string, std::string>& lines) const {
        const auto add = [&](std::string name, const std::string& line) {
            for (char& letter : name) letter = char(std::tolower(letter));
            lines[name] = line;
        };
        ForEachRecord([&](const Descriptor& record) {
            add(record.full_name(), "RECORD(" + CppName(record.full_name()) + ")\n");
        });
        ForEachEnumeration([&](const EnumDescriptor& enumeration) {
            const std::string& name = enumeration.full_name();
            add(name, "ENUMERATION(" + CppName(name) + ", \"" + name + "\")\n");
        });
    }

    void ForEachFunction(const std::function<void(const MethodDescriptor&)>& use) const {
        for (int i = 0; i < file.service_count(); ++i) {
            for (int j = 0; j < file.service(i)->method_count(); ++j) {
                if (file.service(i)->method(j)->options().HasExtension(by)) use(*file.service(i)->method(j));
            }
        }
    }

private:
    /// What a record holds by value must be complete before it.
    void AddInOrder(const Descriptor& record) {
        if (!seen.insert(&record).second) return;
        const std::function<void(const Descriptor&)> addHeld = [&](const Descriptor& part) {
            for (int i = 0; i < part.nested_type_count(); ++i) addHeld(*part.nested_type(i));
            for (int i = 0; i < part.field_count(); ++i) {
                const Descriptor* held = part.field(i)->message_type();
                const EnumDescriptor* chosen = part.field(i)->enum_type();
                if (!held && chosen) held = chosen->containing_type();
                while (held && held->containing_type()) held = held->containing_type();
                if (held && held->file() == &file) AddInOrder(*held);
            }
        };
        addHeld(record);
        ordered.push_back(&record);
    }

    void ForEachEnumeration(const std::function<void(const EnumDescriptor&)>& use) const {
        for (int i = 0; i < file.enum_type_count(); ++i) use(*file.enum_type(i));
        ForEachRecord([&](const Descriptor& record) {
            for (int i = 0; i < record.enum_type_count(); ++i) use(*record.enum_type(i));
        });
    }
    void ForEachRecord(const std::function<void(const Descriptor&)>& use) const {
        const std::function<void(const Descriptor&)> visit = [&](const Descriptor& record) {
            for (int i = 0; i < record.nested_type_count(); ++i) visit(*record.nested_type(i));
            use(record);
        };
        for (const Descriptor* record : ordered) visit(*record);
    }

    static void Declare(io::Printer& to, const EnumDescriptor& enumeration) {
        to.Print("\nenum class $name$ : std::int32_t {", "name", enumeration.name());
        for (int i = 0; i < enumeration.value_count(); ++i) {
            to.Print(" $name$ = $number$,", "name", enumeration.value(i)->name(), "number",
                     std::to_string(enumeration.value(i)->number()));
        }
        to.Print(" };\n");
    }

    void Declare(io::Printer& to, const Descriptor& record) const {
        to.Print("\nstruct $name$ {\n", "name", record.name());
        to.Indent();
        to.Indent();
        to.Print("static constexpr char name[] = \"$name$\";\n", "name", record.full_name());
        if (const auto call = calls.find(&record); call != calls.end()) {
            to.Print(
                "static constexpr char service[] = \"$service$.$method$\";\n"
                "static constexpr bool isThrottled = $isThrottled$;\n"
                "using Reply = $reply$;\n",
                "service", ServiceOf(*call->second), "method", call->second->name(), "isThrottled",
                call->second->options().GetExtension(unthrottled) ? "false" : "true", "reply",
                call->second->output_type()->name());
        }
        if (const int count = record.options().ExtensionSize(push)) {
            std::string ids;
            for (int i = 0; i < count; ++i)
                ids += (i ? ", " : "") + std::to_string(record.options().GetExtension(push, i));
            to.Print("static constexpr std::uint32_t pushIds[] = {$ids$};\n", "ids", ids);
        }
        for (int i = 0; i < record.enum_type_count(); ++i) Declare(to, *record.enum_type(i));
        for (int i = 0; i < record.nested_type_count(); ++i) Declare(to, *record.nested_type(i));
        to.Print("\n");
        for (int i = 0; i < record.field_count(); ++i) {
            const FieldDescriptor& field = *record.field(i);
            std::string type = ValueType(field), start;
            if (field.is_repeated()) {
                type = "std::vector<" + type + ">";
            } else if (field.type() == Type::TYPE_MESSAGE) {
                type = "std::optional<" + type + ">";
            } else if (field.type() != Type::TYPE_STRING && field.type() != Type::TYPE_BYTES) {
                start = " = " + Default(field);
            }
            to.Print("$type$ $name$$start$;\n", "type", type, "name", Member(field), "start", start);
        }
        to.Print("std::string unknownFields;\n\nbool operator==(const $name$&) const = default;\n", "name",
                 record.name());
        to.Outdent();
        to.Outdent();
        to.Print("};\n");
    }

    static void Define(io::Printer& to, const EnumDescriptor& enumeration) {
        const std::string type = CppName(enumeration.full_name());
        to.Print("\nconstexpr const char* NameOf($type$ value) {\n    switch (value) {\n", "type", type);
        for (int i = 0; i < enumeration.value_count(); ++i) {
            to.Print("        case $type$::$value$: return \"$value$\";\n", "type", type, "value",
                     enumeration.value(i)->name());
        }
        to.Print("    }\n    return nullptr;\n}\n");
    }

    static void Define(io::Printer& to, const Descriptor& record) {
        const std::string type = CppName(record.full_name());
        to.Print(
            "\nvoid WriteFields(protocol::Encoder& to, const $type$& record) {\n"
            "    to.Raw(record.unknownFields);\n",
            "type", type);
        for (int i = record.field_count() - 1; i >= 0; --i) DefineWrite(to, *record.field(i));
        std::string names = "\"" + record.full_name() + "\", ";
        for (int i = 0; i < record.field_count(); ++i) {
            if (record.field(i)->number() != i + 1) throw std::runtime_error(type + " leaves out a field number");
            names += "\"" + record.field(i)->name() + "\", ";
        }
        to.Print(
            "}\n\nvoid ReadFields(protocol::Decoder& from, $type$& record) {\n"
            "    static constexpr const char* names[] = {$names$nullptr};\n"
            "    while (const std::uint32_t field = from.NextField(names)) {\n        switch (field) {\n",
            "type", type, "names", names);
        for (int i = 0; i < record.field_count(); ++i) {
            const FieldDescriptor& field = *record.field(i);
            const bool isJoined = field.type() == Type::TYPE_BYTES && !field.is_repeated();
            to.Print("            case $number$: from.$read$(record.$name$); break;\n", "number",
                     std::to_string(field.number()), "name", Member(field), "read",
                     field.type() == Type::TYPE_SINT64 ? "ReadZigZag"
                     : isJoined                        ? "ReadJoined"
                                                       : "Read");
        }
        to.Print(
            "            default: from.KeepUnknown(record.unknownFields);\n        }\n    }\n}\n\n"
            "void PrintFields([[maybe_unused]] protocol::Printer& to, [[maybe_unused]] const $type$& record) {\n",
            "type", type);
        for (int i = 0; i < record.field_count(); ++i) {
            const bool isSecret = record.field(i)->options().GetExtension(secret);
            to.Print(isSecret ? "    to.Secret(\"$name$\");\n" : "    to.Field(\"$name$\", record.$member$);\n", "name",
                     record.field(i)->name(), "member", Member(*record.field(i)));
        }
        to.Print("}\n");
    }

    static void DefineWrite(io::Printer& to, const FieldDescriptor& field) {
        const std::string member = "record." + Member(field), number = std::to_string(field.number());
        std::string condition, value = member;
        if (field.is_repeated()) {
            condition = "for (auto value = " + member + ".rbegin(); value != " + member + ".rend(); ++value) ";
            value = "*value";
        } else if (IsRequiredString(field) || field.type() == Type::TYPE_BYTES) {
            condition = "if (" + member + ".IsSet()) ";
        } else if (field.type() == Type::TYPE_STRING) {
            condition = "if (!" + member + ".empty()) ";
        } else if (field.type() == Type::TYPE_MESSAGE) {
            condition = "if (" + member + ") ";
            value = "*" + member;
        } else if (!field.is_required()) {
            condition = "if (" + member + " != " + Default(field) + ") ";
        }
        std::string call;
        switch (field.type()) {
            case Type::TYPE_SINT64: call = "ZigZag"; break;
            case Type::TYPE_FLOAT: call = "Float"; break;
            case Type::TYPE_STRING:
            case Type::TYPE_BYTES: call = "Bytes"; break;
            case Type::TYPE_MESSAGE: call = "Nested"; break;
            case Type::TYPE_ENUM:
                call = "Enumeration";
                value += ", \"" + field.full_name() + "\"";
                break;
            default: call = "Int"; break;
        }
        to.Print("    $condition$to.$call$($number$, $value$);\n", "condition", condition, "call", call, "number",
                 number, "value", value);
    }

    const FileDescriptor& file;
    std::map<const Descriptor*, const MethodDescriptor*> calls;  // by request
    std::set<const Descriptor*> seen;
    std::vector<const Descriptor*> ordered;
};

void WriteFamily(const std::string& name, const std::vector<const FileDescriptor*>& files,
                 compiler::GeneratorContext& context) {
    std::map<std::string, std::string> types;
    for (const FileDescriptor* file : files) File(*file).AddTypes(types);
    Print(context, name + ".types", [&](io::Printer& to) {
        for (const auto& [type, line] : types) to.PrintRaw(line);
    });
    if (files.size() == 1) return;
    Print(context, name + ".h", [&](io::Printer& to) {
        for (const FileDescriptor* file : files) to.PrintRaw("#include \"protocol/" + StemOf(*file) + ".h\"\n");
    });
    Print(context, name + ".calls", [&](io::Printer& to) {
        for (const FileDescriptor* file : files) {
            File(*file).ForEachFunction([&](const MethodDescriptor& call) {
                to.PrintRaw(Signature(call) + " { return " + Sending(call) + "; }\n");
            });
        }
    });
}

class Generator : public compiler::CodeGenerator {
    bool Generate(const FileDescriptor* file, const std::string& family, compiler::GeneratorContext* context,
                  std::string* error) const override {
        return GenerateAll({file}, family, context, error);
    }
    bool GenerateAll(const std::vector<const FileDescriptor*>& files, const std::string& family,
                     compiler::GeneratorContext* context, std::string* error) const override {
        try {
            if (family.empty()) {
                for (const FileDescriptor* file : files) File(*file).Write(*context);
            } else {
                WriteFamily(family, files, *context);
            }
            return true;
        } catch (const std::exception& failure) {
            *error = failure.what();
            return false;
        }
    }
};

}  // namespace

int main(int argc, char** argv) {
    const Generator generator;
    return compiler::PluginMain(argc, argv, &generator);
}
