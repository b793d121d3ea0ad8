// The two decimal roundings of the expression language.
#pragma once

namespace ZRReuse {

double Round45(double value, int places);  // A half goes upwards, so -2.5 becomes -2.
// A half goes to the even digit. Only the next two digits decide what is a half.
double Round465(double value, int places);

}  // namespace ZRReuse
