// What all procedures of one interpreter share, and their way to the objects outside.
#pragma once

#include <random>

#include "platform/script/vbscript/engine.h"
#include "platform/script/vbscript/err_object.h"
#include "platform/script/vbscript/tree.h"

namespace platform::vbscript {

struct BoundMember {
  ComPtr<IDispatch> object;
  const MemberInfo* member = nullptr;
};

// This exception ends a script whatever that script catches.
struct OutOfSteps {};

class World {
 public:
  explicit World(VBScriptOptions options);

  const VBScriptOptions Options;
  Symbols Names;
  const ComPtr<ErrObject> Err;
  std::minstd_rand Random;
  float LastRandom = 0.5;

  std::vector<ComPtr<IDispatch>> Items, Senders;  // These objects lend their members.
  IDispatch* PresentSender = nullptr;

  // Each statement and each turn of a loop is a step.
  void CountStep() {
    if (++steps_ > Options.mostSteps) throw OutOfSteps();
  }

  // Gives the member of that name that an item or a sender lends, if there is one.
  std::optional<BoundMember> FindLent(Symbol& name) const;
  // These two fail unless the value is an object with such a member.
  static BoundMember Find(const Value& object, Symbol& name);
  static BoundMember FindDefault(const Value& object);

  // The arguments of out parameters get what the member has written there.
  Value Call(const BoundMember& bound, std::span<Value> arguments = {}) const;
  void Put(const BoundMember& bound, std::vector<Value> arguments, Value value) const;
  // An object stands for the value of its default member wherever no object is wanted.
  Value Plain(Value value) const;

  static Value ItemsOf(const Value& collection);  // Answers the items as an array.

 private:
  Value Invoke(const BoundMember& bound, std::uint16_t flags, std::span<Value> arguments) const;

  std::uint64_t steps_ = 0;
};

}  // namespace platform::vbscript
